import { say } from "../texts/texts.ts";
import { findIn, hide, type SelectorOrElement } from "./elements.ts";

/** In ms: how long the page shows whether the text was copied. */
const SHOWN_FOR = 1500;
let hideTimer: number | undefined;

/** Copies a text to the clipboard, and shows for a moment whether that worked, in the page's element with the class `show-toast`. */
export function copyAndShowToast(page: SelectorOrElement, text: string): void {
  const message = copyToClipboard(text) ? `Copy: ${text}` : say("Không sao chép được", "This can't be copied");
  for (const toast of findIn(page, ".show-toast")) {
    const place = toast.firstElementChild ?? toast;
    place.textContent = message;
    toast.hidden = false;
    clearTimeout(hideTimer);
    hideTimer = window.setTimeout(() => hide(toast), SHOWN_FOR);
  }
}

/** Copies a text to the clipboard and shows nothing. Returns false if that failed. */
export function copyToClipboard(text: string): boolean {
  const { activeElement } = document;
  // The old command needs a selected field. Not every web view allows the newer one
  const field = document.createElement("textarea");
  field.value = text;
  field.readOnly = true;
  document.body.append(field);
  field.select();
  const isCopied = document.execCommand("copy");
  field.remove();
  if (activeElement instanceof HTMLElement) activeElement.focus({ preventScroll: true });
  return isCopied;
}

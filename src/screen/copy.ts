import { say } from "../texts/texts.ts";
import { findIn, hide, type Ref } from "./elements.ts";

/** In ms: how long the page says that a text has been copied. */
const SHOWN_FOR = 1500;
let hideTimer: number | undefined;

/** Copies a text for other apps, and says on the page whether that worked, in its element with the class `show-toast`. */
export function copyText(page: Ref, text: string): void {
  const words = copyToClipboard(text) ? `Copy: ${text}` : say("Không sao chép được", "This can't be copied");
  for (const toast of findIn(page, ".show-toast")) {
    const place = toast.firstElementChild ?? toast;
    place.textContent = words;
    toast.hidden = false;
    clearTimeout(hideTimer);
    hideTimer = window.setTimeout(() => hide(toast), SHOWN_FOR);
  }
}

/** Copies a text to the clipboard. Returns false if that failed. Uses the old command, as not every web view allows the newer one. */
export function copyToClipboard(text: string): boolean {
  const { activeElement } = document;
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

import { say } from "../texts/texts.ts";
import { findIn, hide, type Ref } from "./elements.ts";

/** Milliseconds that the page says it for. */
const SAID_FOR = 1500;
let said: number | undefined;

/** Copies a text for another app, and says so on the page, in its element of class `show-toast`. */
export function copyText(page: Ref, text: string): void {
  const words = copyToClipboard(text) ? `Copy: ${text}` : say("Không sao chép được", "This can't be copied");
  for (const toast of findIn(page, ".show-toast")) {
    const place = toast.firstElementChild ?? toast;
    place.textContent = words;
    toast.hidden = false;
    clearTimeout(said);
    said = window.setTimeout(() => hide(toast), SAID_FOR);
  }
}

/** Puts a text on the clipboard. Not every web view lets a page use the newer way. */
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

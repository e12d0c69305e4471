import { say } from "../texts/texts.ts";
import { findIn, type Ref } from "./elements.ts";

/** Milliseconds that the page says it for. */
const SAID_FOR = 1500;

/** Copies a text for another app, and says so on the page, in its element of class `show-toast`. */
export function copyText(page: Ref, text: string): void {
  const words = putOnClipboard(text) ? `Copy: ${text}` : say("Không sao chép được", "This can't be copied");
  for (const toast of findIn(page, ".show-toast")) {
    const place = toast.firstElementChild ?? toast;
    place.textContent = words;
    toast.hidden = false;
    setTimeout(() => {
      if (place.textContent === words) toast.hidden = true;
    }, SAID_FOR);
  }
}

/** The web view's own clipboard isn't open to every shell's address; the copy command is. */
function putOnClipboard(text: string): boolean {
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

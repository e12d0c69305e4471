import { oncePerElement } from "./oncePerElement.ts";

/** Makes a text area as high as its text, also while the customer types. Call it on a visible page, and again when code sets the text. */
export function growWithText(el: HTMLTextAreaElement): void {
  followTyping(el);
  fitHeight(el);
}

const followTyping = oncePerElement((el: HTMLTextAreaElement) => el.addEventListener("input", () => fitHeight(el)));

function fitHeight(el: HTMLTextAreaElement): void {
  el.style.height = "";
  const borders = el.offsetHeight - el.clientHeight;
  // On a hidden page there is nothing to measure
  if (el.scrollHeight > el.clientHeight) el.style.height = `${el.scrollHeight + borders}px`;
}

import { oncePerElement } from "./oncePerElement.ts";

/** Keeps a text area as high as its text. To be called again after code has written into it. */
export function growingText(el: HTMLTextAreaElement): void {
  followTyping(el);
  fitHeight(el);
}

const followTyping = oncePerElement((el: HTMLTextAreaElement) => el.addEventListener("input", () => fitHeight(el)));

function fitHeight(el: HTMLTextAreaElement): void {
  el.style.height = "";
  const borders = el.offsetHeight - el.clientHeight;
  // On a page that is not shown there is nothing to measure yet
  if (el.scrollHeight > el.clientHeight) el.style.height = `${el.scrollHeight + borders}px`;
}

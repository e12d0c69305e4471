import { log } from "../core/log.ts";
import { isPictureAddress } from "../core/markup.ts";

/** A selector, an id with or without "#", an element or several. */
export type SelectorOrElement = string | Element | Iterable<Element> | null | undefined;

/** Returns the elements as an array, maybe empty. A text is an id, with or without "#", or a selector if no element has that id. */
export function find(elements: SelectorOrElement): HTMLElement[] {
  if (!elements) return [];
  const found = typeof elements === "string" ? findBySelector(elements) : elements instanceof Element ? [elements] : elements;
  return Array.from(found).filter((el) => el instanceof HTMLElement);
}

/** Returns the elements inside `container` that match a selector. If `container` is undefined or null, searches the whole document. */
export function findIn(container: SelectorOrElement, selector: string): HTMLElement[] {
  if (!container) return find(document.querySelectorAll(selector));
  return find(container).flatMap((el) => find(el.querySelectorAll(selector)));
}

/** Makes elements visible that have the attribute or the class "hidden". */
export function show(elements: SelectorOrElement): void {
  for (const el of find(elements)) {
    el.hidden = false;
    // The class that hides an element from the start
    el.classList.remove("hidden");
  }
}

export function hide(elements: SelectorOrElement): void {
  for (const el of find(elements)) el.hidden = true;
}

/** Shows the elements if the value is truthy, else hides them. */
export const showIf = (elements: SelectorOrElement, condition: unknown): void => (condition ? show : hide)(elements);

/** True when an element is displayed, even if it is scrolled out of sight. False for all elements of a page that isn't on screen. */
export const isShown = (el: Element): boolean =>
  el.getClientRects().length > 0 && !el.closest('[data-role="page"]:not(.ui-page-active)');

/** Sets the background picture of an element, or removes it if `isPictureAddress(url)` is false. */
export function setBackgroundPicture(el: HTMLElement, url?: string | null): void {
  el.style.backgroundImage = url && isPictureAddress(url) ? `url("${url.replace(/["\\\s]/g, encodeURIComponent)}")` : "";
}

/** Shows a picture in an image element, or hides the element if `isPictureAddress(url)` is false. */
export function showPicture(images: SelectorOrElement, url?: string | null, alt = ""): void {
  for (const image of find(images)) {
    if (!(image instanceof HTMLImageElement)) continue;
    image.src = url && isPictureAddress(url) ? url : "";
    if (alt) image.alt = alt;
    image.hidden = !image.getAttribute("src");
  }
}

function findBySelector(selector: string): Iterable<Element> {
  const id = /^#?([\w-]+)$/.exec(selector)?.[1];
  const withId = id ? document.querySelectorAll(`#${CSS.escape(id)}`) : [];
  if (withId.length > 0 || selector === `#${id}`) return withId;
  try {
    return document.querySelectorAll(selector);
  } catch {
    // The text may come from native or a view, and needn't be a valid selector
    log("No selector: ", selector);
    return [];
  }
}

import { log } from "../core/log.ts";
import { isPicture } from "../core/markup.ts";

/** Names elements: an id (with or without "#"), a selector, an element or several. */
export type Ref = string | Element | Iterable<Element> | null | undefined;

/** Returns the elements that a `Ref` names, or [] if there are none. */
export function find(ref: Ref): HTMLElement[] {
  if (!ref) return [];
  const found = typeof ref === "string" ? findByName(ref) : ref instanceof Element ? [ref] : ref;
  return Array.from(found).filter((el) => el instanceof HTMLElement);
}

/** Returns the elements inside a page that match a selector. Without a page, searches the whole document. */
export function findIn(page: Ref, selector: string): HTMLElement[] {
  if (!page) return find(document.querySelectorAll(selector));
  return find(page).flatMap((el) => find(el.querySelectorAll(selector)));
}

export function show(ref: Ref): void {
  for (const el of find(ref)) {
    el.hidden = false;
    // The class that hides an element from the start
    el.classList.remove("hidden");
  }
}

export function hide(ref: Ref): void {
  for (const el of find(ref)) el.hidden = true;
}

/** Shows the elements if the value is truthy, else hides them. */
export const showIf = (ref: Ref, on: unknown): void => (on ? show : hide)(ref);

/** True when the element is displayed, even if it is scrolled out of sight. False on a page that isn't on screen. */
export const isShown = (el: Element): boolean =>
  el.getClientRects().length > 0 && !el.closest('[data-role="page"]:not(.ui-page-active)');

/** Shows a picture behind an element. Removes it when there is no address, or one that is no picture. */
export function setBackground(el: HTMLElement, address?: string | null): void {
  el.style.backgroundImage = address && isPicture(address) ? `url("${address.replace(/["\\\s]/g, encodeURIComponent)}")` : "";
}

/**
 * Shows a picture in an image element, and hides the element when there is no address, or one that is no picture. Screen readers say its
 * name.
 */
export function showPicture(ref: Ref, address?: string | null, name = ""): void {
  for (const image of find(ref)) {
    if (!(image instanceof HTMLImageElement)) continue;
    image.src = address && isPicture(address) ? address : "";
    if (name) image.alt = name;
    image.hidden = !image.getAttribute("src");
  }
}

function findByName(name: string): Iterable<Element> {
  const id = /^#?([\w-]+)$/.exec(name)?.[1];
  const withId = id ? document.querySelectorAll(`#${CSS.escape(id)}`) : [];
  if (withId.length > 0 || name === `#${id}`) return withId;
  try {
    return document.querySelectorAll(name);
  } catch {
    // Names may come from native or a view, and needn't be valid selectors
    log("No selector: ", name);
    return [];
  }
}

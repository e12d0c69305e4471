import { log } from "../core/log.ts";
import { isPicture } from "../core/markup.ts";

/** What a screen may name an element by: an id (with or without "#"), a selector, or the element or elements themselves. */
export type Ref = string | Element | Iterable<Element> | null | undefined;

export function find(ref: Ref): HTMLElement[] {
  if (!ref) return [];
  const found = typeof ref === "string" ? byName(ref) : ref instanceof Element ? [ref] : ref;
  return Array.from(found).filter((el) => el instanceof HTMLElement);
}

/** What matches a selector inside a page, or in the whole document when no page is named. */
export function findIn(page: Ref, selector: string): HTMLElement[] {
  if (!page) return find(document.querySelectorAll(selector));
  return find(page).flatMap((el) => find(el.querySelectorAll(selector)));
}

export function show(ref: Ref): void {
  for (const el of find(ref)) {
    el.hidden = false;
    // How pages mark what is hidden from the start
    el.classList.remove("hidden");
  }
}

export function hide(ref: Ref): void {
  for (const el of find(ref)) el.hidden = true;
}

/** Shows it for anything that is there or true, and hides it otherwise. */
export const showIf = (ref: Ref, on: unknown): void => (on ? show : hide)(ref);

/** False also for what lies on a page that isn't on screen. */
export const isShown = (el: Element): boolean =>
  el.getClientRects().length > 0 && !el.closest('[data-role="page"]:not(.ui-page-active)');

/** Shows a picture behind an element; none when there is no address, or one that is no picture's. */
export function setBackground(el: HTMLElement, address?: string | null): void {
  el.style.backgroundImage = address && isPicture(address) ? `url("${address.replace(/["\\\s]/g, encodeURIComponent)}")` : "";
}

/** The same in an image element, which goes when it has nothing to show. A name is for those who can't see it. */
export function showPicture(ref: Ref, address?: string | null, name = ""): void {
  for (const image of find(ref)) {
    if (!(image instanceof HTMLImageElement)) continue;
    image.src = address && isPicture(address) ? address : "";
    if (name) image.alt = name;
    image.hidden = !image.getAttribute("src");
  }
}

function byName(name: string): Iterable<Element> {
  const id = /^#?([\w-]+)$/.exec(name)?.[1];
  const withId = id ? document.querySelectorAll(`#${CSS.escape(id)}`) : [];
  if (withId.length > 0 || name === `#${id}`) return withId;
  try {
    return document.querySelectorAll(name);
  } catch {
    // Names come from outside too: one that is no selector names nothing
    log("No selector: ", name);
    return [];
  }
}

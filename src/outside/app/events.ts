import { onPageEvent } from "../../platform/documentPages.ts";
import { find, type SelectorOrElement } from "../../screen/elements.ts";
import { bindEvent, type TapHandler } from "../../screen/taps/taps.ts";

/** Binds a handler to elements and prevents the browser's own action. Earlier handlers stay, except for a swipe. */
export function bindOnEvent(ref: SelectorOrElement, eventName: string, handler?: TapHandler): void {
  if (eventName.startsWith("swipe")) return bindEvent(ref, eventName, handler);
  for (const el of find(ref)) {
    el.addEventListener(eventName, (event) => {
      handler?.(el, event);
      event.preventDefault();
    });
  }
}

/** Makes a function that binds a handler to an event of the pages which match a selector. */
const onPageOf =
  (event: "show" | "init" | "beforeHide") =>
  (pages: string, handler?: (page: HTMLElement) => void): void =>
    onPageEvent(event, (page) => {
      if (page.matches(pages)) handler?.(page);
    });

/** Binds a handler that runs each time a page that matches the selector is shown. */
export const bindPageShow = onPageOf("show");
/** Binds a handler that runs before a page that matches the selector is shown for the first time. */
export const bindPageInit = onPageOf("init");
/** Binds a handler that runs each time another page is about to replace one that matches the selector. A native screen doesn't count. */
export const bindBeforeHide = onPageOf("beforeHide");

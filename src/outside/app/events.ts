import { onPage } from "../../platform/frame.ts";
import { find, type Ref } from "../../screen/elements.ts";
import { bindEvent, type TapHandler } from "../../screen/taps/taps.ts";

/** Binds an event to elements, keeps earlier handlers and prevents the browser's own action. For a swipe, replaces the earlier handler. */
export function bindOnEvent(ref: Ref, eventName: string, handler?: TapHandler): void {
  if (eventName.startsWith("swipe")) return bindEvent(ref, eventName, handler);
  for (const el of find(ref)) {
    el.addEventListener(eventName, (event) => {
      handler?.(el, event);
      event.preventDefault();
    });
  }
}

/** Returns a function that binds a handler to a page event. It runs for pages that match the selector `pages`. */
const onPageOf =
  (event: "show" | "init" | "beforeHide") =>
  (pages: string, handler?: (page: HTMLElement) => void): void =>
    onPage(event, (page) => {
      if (page.matches(pages)) handler?.(page);
    });

/** Binds a handler that runs each time a page is shown. */
export const bindPageShow = onPageOf("show");
/** Binds a handler that runs before a page is shown for the first time. */
export const bindPageInit = onPageOf("init");
/** Binds a handler that runs each time the customer is about to leave a page. */
export const bindBeforeHide = onPageOf("beforeHide");

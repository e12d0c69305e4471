import { onPage } from "../../platform/frame.ts";
import { find, type Ref } from "../../screen/elements.ts";
import { bindEvent, type TapHandler } from "../../screen/taps/taps.ts";

/** Binds an event beside earlier bindings of it. Of a swipe there is one. */
export function bindOnEvent(ref: Ref, eventName: string, handler?: TapHandler): void {
  if (eventName.startsWith("swipe")) return bindEvent(ref, eventName, handler);
  for (const el of find(ref)) {
    el.addEventListener(eventName, (event) => {
      handler?.(el, event);
      event.preventDefault();
    });
  }
}

const onPageOf =
  (event: "show" | "init" | "beforeHide") =>
  (pages: string, handler?: (page: HTMLElement) => void): void =>
    onPage(event, (page) => {
      if (page.matches(pages)) handler?.(page);
    });

export const bindPageShow = onPageOf("show");
export const bindPageInit = onPageOf("init");
export const bindBeforeHide = onPageOf("beforeHide");

import { log } from "../../core/log.ts";
import { callNamed } from "../../core/names.ts";
import { onSwipe } from "../../platform/gestures.ts";
import { find, findIn, type Ref } from "../elements.ts";
import { parseCall } from "./call.ts";
import { makePressable } from "./pressable.ts";

export type TapHandler = (el: HTMLElement, event: Event) => void;

/**
 * Gives each element one tap handler, in place of an earlier one. A second tap within a second is dropped: this is what keeps
 * the whole app from sending things twice. `allow-doubleclick="true"` on the element lets quick taps through.
 */
export function bindClick(ref: Ref, handler?: TapHandler): void {
  for (const el of find(ref)) {
    tapHandlers.set(el, handler);
    el.addEventListener("click", onTap);
    makePressable(el);
  }
}

/** Binds every element whose `fn-click` names a call, in a page or in the whole document. The name is read at the tap. */
export function bindCalls(page?: Ref): void {
  bindClick(findIn(page, "[fn-click]"), (el) => {
    const text = el.getAttribute("fn-click");
    if (!text) return;
    log("fn-click: ", text);
    const call = parseCall(text, el);
    if (!call) throw new Error(`fn-click holds no call: ${text}`);
    callNamed(call.name, call.args);
  });
}

/** Binds an event, or a swipe, in place of an earlier binding of the same event. No tap guard. */
export function bindEvent(ref: Ref, eventName: string, handler?: TapHandler): void {
  for (const el of find(ref)) {
    const handle = (event: Event) => {
      handler?.(el, event);
      event.preventDefault();
    };
    if (isSwipe(eventName)) {
      onSwipe(el, SWIPES[eventName], handle);
      continue;
    }
    const bound = boundEvents.get(el) ?? new Map<string, AbortController>();
    boundEvents.set(el, bound);
    bound.get(eventName)?.abort();
    const stop = new AbortController();
    bound.set(eventName, stop);
    el.addEventListener(eventName, handle, { signal: stop.signal });
  }
}

const tapHandlers = new WeakMap<Element, TapHandler | undefined>();
export const hasTap = (el: Element): boolean => tapHandlers.has(el);

/** When each element was last tapped with effect. Binding it again doesn't reset this. */
const lockedAt = new WeakMap<Element, number>();

function onTap(event: Event): void {
  const el = event.currentTarget;
  if (!(el instanceof HTMLElement)) return;
  el.classList.add("ui-hover");
  setTimeout(() => el.classList.remove("ui-hover"), 300);
  if (!passes(el)) {
    log("User click too many");
    if (!isForControlInside(el, event)) event.preventDefault();
    event.stopImmediatePropagation();
    return;
  }
  tapHandlers.get(el)?.(el, event);
  // Prevented, the tap would take back its own tick
  if (!el.matches("input[type=checkbox], input[type=radio]") && !isForControlInside(el, event)) event.preventDefault();
}

function passes(el: HTMLElement): boolean {
  const now = Date.now();
  // In either direction: a clock that was set back must not lock the control for as long
  const isFresh = Math.abs(now - (lockedAt.get(el) ?? 0)) > 1000;
  if (isFresh) lockedAt.set(el, now);
  return isFresh || el.getAttribute("allow-doubleclick") === "true";
}

/** A box inside a tapped row still ticks, and a telephone link on a card still dials. */
function isForControlInside(el: HTMLElement, { target }: Event): boolean {
  const control = target instanceof Element && target.closest('input, label, select, textarea, a[href]:not([href^="#"])');
  return control instanceof Element && control !== el && el.contains(control);
}

const SWIPES = { swipeleft: "left", swiperight: "right", swipeup: "up", swipedown: "down" } as const;
const isSwipe = (name: string): name is keyof typeof SWIPES => Object.hasOwn(SWIPES, name);

const boundEvents = new WeakMap<Element, Map<string, AbortController>>();

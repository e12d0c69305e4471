import { log } from "../../core/log.ts";
import { callByName } from "../../core/names.ts";
import { onSwipe } from "../../platform/gestures.ts";
import { find, findIn, type SelectorOrElement } from "../elements.ts";
import { parseCall } from "./call.ts";
import { makePressable } from "./pressable.ts";

export type TapHandler = (el: HTMLElement, event: Event) => void;

/**
 * Sets or replaces the tap handler of elements. Without `handler`, taps do nothing. Ignores a second tap on an element within a second,
 * unless it has `allow-doubleclick="true"`.
 */
export function bindClick(elements: SelectorOrElement, handler?: TapHandler): void {
  for (const el of find(elements)) {
    tapHandlers.set(el, handler);
    el.addEventListener("click", onTap);
    makePressable(el);
  }
}

/**
 * Makes a tap on each element with `fn-click` call the published function named there. Without a page, binds the whole document. Call it
 * again for elements that you add later. The earlier ones then still call their function only once.
 */
export function bindCalls(page?: SelectorOrElement): void {
  bindClick(findIn(page, "[fn-click]"), (el) => {
    const text = el.getAttribute("fn-click");
    if (!text) return;
    log("fn-click: ", text);
    const call = parseCall(text, el);
    if (!call) throw new Error(`fn-click holds no call: ${text}`);
    callByName(call.name, call.args);
  });
}

/**
 * Runs `handler` at each event or swipe ("swipeleft") on the elements. Replaces the handler that an earlier `bindEvent` has set for the
 * same event, but no others. Prevents the event's default action, even without a `handler`.
 */
export function bindEvent(elements: SelectorOrElement, eventName: string, handler?: TapHandler): void {
  for (const el of find(elements)) {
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
/** True when `bindClick` was called for an element. */
export const hasTapHandler = (el: Element): boolean => tapHandlers.has(el);

/** When each element was last tapped with effect. Setting a new handler doesn't reset it. */
const lastTapAt = new WeakMap<Element, number>();

function onTap(event: Event): void {
  const el = event.currentTarget;
  if (!(el instanceof HTMLElement)) return;
  el.classList.add("ui-hover");
  setTimeout(() => el.classList.remove("ui-hover"), 300);
  if (!acceptTap(el)) {
    log("User click too many");
    if (!isForControlInside(el, event)) event.preventDefault();
    event.stopImmediatePropagation();
    return;
  }
  tapHandlers.get(el)?.(el, event);
  // Preventing the tap would undo the tick
  if (!el.matches("input[type=checkbox], input[type=radio]") && !isForControlInside(el, event)) event.preventDefault();
}

/** True when a tap counts: the last one on the element was more than a second ago, or the element allows quick taps. Stores its time. */
function acceptTap(el: HTMLElement): boolean {
  const now = Date.now();
  // Absolute, as the clock may have been set back since the last tap
  const isFresh = Math.abs(now - (lastTapAt.get(el) ?? 0)) > 1000;
  if (isFresh) lastTapAt.set(el, now);
  return isFresh || el.getAttribute("allow-doubleclick") === "true";
}

/** True when the tap was meant for a control inside the element, such as a check box in a row or a telephone link on a card. */
function isForControlInside(el: HTMLElement, { target }: Event): boolean {
  const control = target instanceof Element && target.closest('input, label, select, textarea, a[href]:not([href^="#"])');
  return control instanceof Element && control !== el && el.contains(control);
}

const SWIPES = { swipeleft: "left", swiperight: "right", swipeup: "up", swipedown: "down" } as const;
const isSwipe = (name: string): name is keyof typeof SWIPES => Object.hasOwn(SWIPES, name);

const boundEvents = new WeakMap<Element, Map<string, AbortController>>();

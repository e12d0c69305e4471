import { assumeDialogsClosed } from "./waiting.ts";

// Ignores taps that were meant for the screen before.

/** In ms. Long enough for the second of two quick taps, too short for a customer who has read the screen. */
const DOUBLE_TAP_TIME = 400;
/** In ms, for confirmations and receipts: a customer who misses a receipt pays again. */
const READING_TIME = 1000;

/** The time after a page, layer or dialog has appeared, in which taps are ignored. In ms. */
interface Pause {
  since: number;
  tapsIgnoredFor: number;
  backKeyIgnoredFor: number;
  /** True when only a tap on the same spot as the last one is ignored. */
  onlySameSpot: boolean;
}

let pause: Pause = { since: 0, tapsIgnoredFor: 0, backKeyIgnoredFor: 0, onlySameSpot: false };

/**
 * Ignores all taps and the back key for a moment, because a page, a layer or a native dialog has just appeared. All functions that open
 * one of these call it already. `shown` is the page or layer. On a receipt the moment is longer, and on a confirmation it is for taps.
 */
export function ignoreEarlyTaps(shown?: Element): void {
  const isReceipt = shown?.matches(".result-page");
  startPause(
    isReceipt || shown?.matches(".confirm-page") ? READING_TIME : DOUBLE_TAP_TIME,
    isReceipt ? READING_TIME : DOUBLE_TAP_TIME,
  );
}

/** Ignores taps on the same spot for a moment. Call it when the customer is back at a screen that they know. */
export const ignoreDoubleTap = (): void => startPause(DOUBLE_TAP_TIME, DOUBLE_TAP_TIME, true);

function startPause(tapsIgnoredFor: number, backKeyIgnoredFor: number, onlySameSpot = false): void {
  // A dialog that closes above a receipt must not shorten the receipt's time
  if (timeLeft(pause.tapsIgnoredFor) < tapsIgnoredFor)
    pause = { since: Date.now(), tapsIgnoredFor, backKeyIgnoredFor, onlySameSpot };
}

function timeLeft(duration: number): number {
  const passed = Date.now() - pause.since;
  // The phone's clock may have been set back
  return passed < 0 ? 0 : Math.max(0, duration - passed);
}

/** True for a moment after a new page, layer or dialog has appeared, as the customer meant the back key for the screen before. */
export const isBackKeyTooEarly = (): boolean => timeLeft(pause.backKeyIgnoredFor) > 0 && !pause.onlySameSpot;

/** Ignores taps, from now on, for a moment after a new page, layer or dialog has appeared. `startPages` calls it. */
export function startTapGuard(): void {
  addEventListener(
    "click",
    (event) => {
      const isBackArrow = event.target instanceof Element && event.target.closest(".ic-back");
      const isEarly = timeLeft(isBackArrow ? pause.backKeyIgnoredFor : pause.tapsIgnoredFor) > 0;
      const isMeant = !isEarly || (pause.onlySameSpot && (isAtOtherSpot(event) || isFromLabel(event)));
      lastTap = event;
      if (isMeant) return assumeDialogsClosed();
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}

let lastTap: MouseEvent | undefined;
/** In px: the second of two quick taps lands no further from the first. */
const SAME_SPOT = 40;

/** True for the tap that the browser itself adds on the box of a tapped label. */
const isFromLabel = ({ target }: MouseEvent): boolean =>
  lastTap?.target instanceof Element && lastTap.target !== target && lastTap.target.closest("label")?.control === target;

/** True when the tap is too far from the last one to be its repetition. A tap made by a key has no position. */
const isAtOtherSpot = ({ detail, clientX, clientY }: MouseEvent): boolean =>
  detail > 0 && lastTap !== undefined && Math.hypot(clientX - lastTap.clientX, clientY - lastTap.clientY) > SAME_SPOT;

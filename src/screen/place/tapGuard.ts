import { assumeDialogsClosed } from "./waiting.ts";

// Ignores taps that were meant for what was on screen a moment ago.

/** In ms. Long enough for the second of two quick taps, too short for a customer who has looked. */
const DOUBLE_TAP_TIME = 400;
/** In ms, for confirmations and receipts: a customer who misses a receipt pays again. */
const READING_TIME = 1000;

interface Newest {
  since: number;
  /** For how many ms taps are ignored. */
  moment: number;
  /** For how many ms the back key is ignored. */
  stays: number;
  isKnown: boolean;
}

let newest: Newest = { since: 0, moment: 0, stays: 0, isKnown: false };

/** Ignores taps and the back key for a moment, because a page or layer (`shown`) or a native dialog has just appeared. */
export function ignoreEarlyTaps(shown?: Element): void {
  const isReceipt = shown?.matches(".result-page");
  guard(
    isReceipt || shown?.matches(".confirm-page") ? READING_TIME : DOUBLE_TAP_TIME,
    isReceipt ? READING_TIME : DOUBLE_TAP_TIME,
  );
}

/** Ignores a second tap on the same spot for a moment, because the customer is back at something they know. The back key works at once. */
export const ignoreDoubleTap = (): void => guard(DOUBLE_TAP_TIME, DOUBLE_TAP_TIME, true);

function guard(moment: number, stays: number, isKnown = false): void {
  // What closes above a receipt must not shorten its time
  if (timeLeft(newest.moment) < moment) newest = { since: Date.now(), moment, stays, isKnown };
}

function timeLeft(moment: number): number {
  const passed = Date.now() - newest.since;
  // The phone's clock may have been set back
  return passed < 0 ? 0 : Math.max(0, moment - passed);
}

/** True when the back key was meant for what was on screen before. */
export const isBackKeyTooEarly = (): boolean => timeLeft(newest.stays) > 0 && !newest.isKnown;

/** Starts to ignore early taps, on every page. */
export function startTapGuard(): void {
  addEventListener(
    "click",
    (event) => {
      const isWayBack = event.target instanceof Element && event.target.closest(".ic-back");
      const isEarly = timeLeft(isWayBack ? newest.stays : newest.moment) > 0;
      const isMeant = !isEarly || (newest.isKnown && (isAtOtherSpot(event) || isFromLabel(event)));
      last = event;
      if (isMeant) return assumeDialogsClosed();
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}

let last: MouseEvent | undefined;
/** In px: the second of two quick taps lands no further from the first. */
const SAME_SPOT = 40;

/** True for the tap that the browser itself adds on the box of a tapped label. */
const isFromLabel = ({ target }: MouseEvent): boolean =>
  last?.target instanceof Element && last.target !== target && last.target.closest("label")?.control === target;

/** True when the tap is too far from the last one to be its repetition. One made by a key has no position. */
const isAtOtherSpot = ({ detail, clientX, clientY }: MouseEvent): boolean =>
  detail > 0 && last !== undefined && Math.hypot(clientX - last.clientX, clientY - last.clientY) > SAME_SPOT;

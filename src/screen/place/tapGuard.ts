import { assumeDialogsClosed } from "./waiting.ts";

// A tap belongs to the screen that its owner has seen: what has just come under the finger takes none, as it was meant for what
// stood there before. This is the one place that knows what has just come

/** Long enough for the second of two quick taps, too short for whoever has looked. */
const DOUBLE_TAP_TIME = 400;
/** What is confirmed or has been carried out is there to be read: whoever misses it pays again. */
const READING_TIME = 1000;

interface Newest {
  since: number;
  /** For how long it takes no tap. */
  moment: number;
  /** And for how long it can't be left. */
  stays: number;
  isKnown: boolean;
}

let newest: Newest = { since: 0, moment: 0, stays: 0, isKnown: false };

/** Something new has come under the finger: a page, or what lies over it; also a dialog of native's, while a tap is still on its way. */
export function ignoreEarlyTaps(what?: Element): void {
  const isReceipt = what?.matches(".result-page");
  guard(isReceipt || what?.matches(".confirm-page") ? READING_TIME : DOUBLE_TAP_TIME, isReceipt ? READING_TIME : DOUBLE_TAP_TIME);
}

/** The customer has before them what they have seen already. Several presses of the back key lead back as many steps. */
export const ignoreDoubleTap = (): void => guard(DOUBLE_TAP_TIME, DOUBLE_TAP_TIME, true);

function guard(moment: number, stays: number, isKnown = false): void {
  // What is there to be read stays so, whatever goes from above it
  if (timeLeft(newest.moment) < moment) newest = { since: Date.now(), moment, stays, isKnown };
}

function timeLeft(moment: number): number {
  const passed = Date.now() - newest.since;
  // A clock that was set back must not make the page deaf
  return passed < 0 ? 0 : Math.max(0, moment - passed);
}

/** Whether the back key is meant for something else than what has just come. */
export const isBackKeyTooEarly = (): boolean => timeLeft(newest.stays) > 0 && !newest.isKnown;

/** Drops the taps that come too early, on every page. */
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
/** The second of two quick taps lands no further from the first, in px. */
const SAME_SPOT = 40;

/** The browser itself taps the box whose label has been tapped. */
const isFromLabel = ({ target }: MouseEvent): boolean =>
  last?.target instanceof Element && last.target !== target && last.target.closest("label")?.control === target;

/** Whoever has closed a list and taps on something else there means that. A key has no place. */
const isAtOtherSpot = ({ detail, clientX, clientY }: MouseEvent): boolean =>
  detail > 0 && last !== undefined && Math.hypot(clientX - last.clientX, clientY - last.clientY) > SAME_SPOT;

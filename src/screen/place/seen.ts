import { noDialogLeft } from "./waiting.ts";

// A tap belongs to the screen that its owner has seen: what has just come under the finger takes none, as it was meant for what
// stood there before. This is the one place that knows what has just come

/** Long enough for the second of two quick taps, too short for whoever has looked. */
const A_MOMENT = 400;
/** What is confirmed or has been carried out is there to be read: whoever misses it pays again. */
const TO_READ = 1000;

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
export function comeUp(what?: Element): void {
  const isReceipt = what?.matches(".result-page");
  note(isReceipt || what?.matches(".confirm-page") ? TO_READ : A_MOMENT, isReceipt ? TO_READ : A_MOMENT);
}

/** The customer has before them what they have seen already. Several presses of the back key lead back as many steps. */
export const comeBackTo = (): void => note(A_MOMENT, A_MOMENT, true);

function note(moment: number, stays: number, isKnown = false): void {
  // What is there to be read stays so, whatever goes from above it
  if (timeLeft(newest.moment) < moment) newest = { since: Date.now(), moment, stays, isKnown };
}

function timeLeft(moment: number): number {
  const passed = Date.now() - newest.since;
  // A clock that was set back must not make the page deaf
  return passed < 0 ? 0 : Math.max(0, moment - passed);
}

/** Whether the back key is meant for something else than what has just come. */
export const isKeyTooEarly = (): boolean => timeLeft(newest.stays) > 0 && !newest.isKnown;

/** Drops the taps that come too early, on every page. */
export function startTaps(): void {
  addEventListener(
    "click",
    (event) => {
      const isWayBack = event.target instanceof Element && event.target.closest(".ic-back");
      const isEarly = timeLeft(isWayBack ? newest.stays : newest.moment) > 0;
      const isMeant = !isEarly || (newest.isKnown && (isElsewhere(event) || isPassedOn(event)));
      last = event;
      if (isMeant) return noDialogLeft();
      event.preventDefault();
      event.stopImmediatePropagation();
    },
    { capture: true },
  );
}

let last: MouseEvent | undefined;
/** The second of two quick taps lands no further from the first, in px. */
const A_FINGER = 40;

/** The browser itself taps the box whose label has been tapped. */
const isPassedOn = ({ target }: MouseEvent): boolean =>
  last?.target instanceof Element && last.target !== target && last.target.closest("label")?.control === target;

/** Whoever has closed a list and taps on something else there means that. A key has no place. */
const isElsewhere = ({ detail, clientX, clientY }: MouseEvent): boolean =>
  detail > 0 && last !== undefined && Math.hypot(clientX - last.clientX, clientY - last.clientY) > A_FINGER;

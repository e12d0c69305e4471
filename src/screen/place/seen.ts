import { noDialogLeft } from "./waiting.ts";

// A tap belongs to the screen that its owner has seen: what has just come under the finger takes none, as it was meant for what
// stood there before. This is the one place that knows what has just come

/** Long enough for the second of two quick taps, too short for whoever has looked. */
const A_MOMENT = 400;
/** What is confirmed or has been carried out is there to be read: whoever misses it pays again. */
const TO_READ = 1000;
const ASKS_OR_TELLS_OF_IT = ".confirm-page, .result-page";

let newest = { since: 0, moment: 0, isKnown: false };

/** Something new has come under the finger: a page, or what lies over it; also a dialog of native's, while a tap is still on its way. */
export const comeUp = (what?: Element): void => note(what?.matches(ASKS_OR_TELLS_OF_IT) ? TO_READ : A_MOMENT, false);

/** The customer has before them what they have seen already. Several presses of the back key lead back as many steps. */
export const comeBackTo = (): void => note(A_MOMENT, true);

function note(moment: number, isKnown: boolean): void {
  // What is there to be read stays so, whatever goes from above it
  if (timeLeft() < moment) newest = { since: Date.now(), moment, isKnown };
}

function timeLeft(): number {
  const passed = Date.now() - newest.since;
  // A clock that was set back must not make the page deaf
  return passed < 0 ? 0 : Math.max(0, newest.moment - passed);
}

/** Whether the back key is meant for something else than what has just come. */
export const isKeyTooEarly = (): boolean => timeLeft() > 0 && !newest.isKnown;

/** Drops the taps that come too early, on every page. */
export function startTaps(): void {
  addEventListener(
    "click",
    (event) => {
      const isMeant = timeLeft() === 0 || (newest.isKnown && isElsewhere(event));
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

/** Whoever has closed a list and taps on something else there means that. A key has no place. */
const isElsewhere = ({ detail, clientX, clientY }: MouseEvent): boolean =>
  detail > 0 && last !== undefined && Math.hypot(clientX - last.clientX, clientY - last.clientY) > A_FINGER;

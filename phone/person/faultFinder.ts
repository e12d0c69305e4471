import type { Phone } from "../phone.ts";
import { readText } from "./find.ts";
import { makeScreenReader, type ScreenState, type TestState } from "./screenState.ts";

/** Faults that no customer may see, whatever has gone wrong. `find` returns the element at fault, or true, or something falsy. */
const RULES: [fault: string, find: (screen: ScreenState) => unknown][] = [
  [
    "the loading indicator is on, but nothing is pending that could hide it",
    ({ isLoading, isAnythingPending }) => isLoading && !isAnythingPending,
  ],
  ["the page shows a spinner, but nothing is loading", ({ isAnythingPending, spinner }) => !isAnythingPending && spinner],
  ["a text shows its HTML tags", ({ rawMarkup }) => rawMarkup],
  [
    "the loading indicator covers a dialog",
    ({ isLoading, layers }) => isLoading && layers.find(({ message }) => message !== undefined),
  ],
  [
    "money may be moving, but no loading indicator is on",
    ({ isMoneyMoving, isLoading, layers }) => isMoneyMoving && !isLoading && layers.every(({ message }) => message === undefined),
  ],
  ["a list or dialog lies over a page that it doesn't belong to", ({ layers }) => layers.find(({ isStray }) => isStray)],
  ["a dialog has no text", ({ layers }) => layers.find(({ message }) => message === "")],
  ["the bank was asked to cancel a payment that it has carried out", ({ hasCancelledPaidOrder }) => hasCancelledPaidOrder],
];

/** Makes an object that finds faults on screen by `RULES`. Call `check` whenever nothing happens on the phone. */
export function makeFaultFinder(phone: Phone, testState: TestState) {
  const readScreen = makeScreenReader(phone, testState);
  /** What each rule has found last. A fault is reported only once, however long it lasts. */
  const lastFound = new Map<string, unknown>();
  let faults: string[] = [];

  return {
    /** Looks for faults on screen. `moment`, such as "after the back key", becomes part of their texts. */
    check(moment: string): void {
      const screen = readScreen();
      for (const [fault, find] of RULES) {
        const found = find(screen);
        const isNew = found && !lastFound.get(fault);
        lastFound.set(fault, found);
        if (isNew) faults.push(`${moment}: ${fault}${quoteText(found)}`);
      }
    },
    /** Returns the faults found since the last call of `takeFaults`. */
    takeFaults(): string[] {
      const found = faults;
      faults = [];
      return found;
    },
  };
}

function quoteText(found: unknown): string {
  const element = found instanceof Object && "element" in found ? found.element : found;
  return element instanceof Object && "checkVisibility" in element ? `: "${readText(element as Element).slice(0, 100)}"` : "";
}

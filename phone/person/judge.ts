import type { Phone } from "../phone.ts";
import { readText } from "./eyes.ts";
import { makeScreenReader, type ScreenState, type TestState } from "./screenState.ts";

/** Faults that no customer should ever see, whatever has gone wrong. Each rule returns what is at fault, or something falsy. */
const RULES: [notice: string, look: (sight: ScreenState) => unknown][] = [
  [
    "the loading indicator is on, and nothing is out that could take it away",
    ({ isLoading, isAnythingToCome }) => isLoading && !isAnythingToCome,
  ],
  [
    "something is still to come on the page, and nothing is out that could bring it",
    (sight) => !sight.isAnythingToCome && sight.spinner,
  ],
  ["a text shows its markup", ({ rawMarkup }) => rawMarkup],
  [
    "the loading indicator lies on a dialog that asks for a tap",
    ({ isLoading, layers }) => isLoading && layers.find(({ message }) => message !== undefined),
  ],
  [
    "money may be moving, and no loading indicator says so",
    ({ isMoneyMoving, isLoading, layers }) => isMoneyMoving && !isLoading && layers.every(({ message }) => message === undefined),
  ],
  ["a layer lies over a page that it doesn't belong to", ({ layers }) => layers.find(({ isStray }) => isStray)],
  ["a dialog has no words", ({ layers }) => layers.find(({ message }) => message === "")],
  ["the bank was asked to call off a payment that it has carried out", ({ hasCancelledPaidOrder }) => hasCancelledPaidOrder],
];

/** Makes a check of the screen by the rules above. Run `check` whenever nothing is happening on the phone. */
export function makeJudge(phone: Phone, circumstances: TestState) {
  const readScreen = makeScreenReader(phone, circumstances);
  /** What each rule found last: a fault is reported once, however long it lasts. */
  const lastFound = new Map<string, unknown>();
  let noticed: string[] = [];

  return {
    check(moment: string): void {
      const sight = readScreen();
      for (const [notice, judge] of RULES) {
        const found = judge(sight);
        const isNew = found && !lastFound.get(notice);
        lastFound.set(notice, found);
        if (isNew) noticed.push(`${moment} ${notice}${quoteText(found)}`);
      }
    },
    /** Returns the faults found since the last call, each with the moment that `check` was given. */
    noticed(): string[] {
      const all = noticed;
      noticed = [];
      return all;
    },
  };
}

function quoteText(found: unknown): string {
  const element = found instanceof Object && "element" in found ? found.element : found;
  return element instanceof Object && "checkVisibility" in element ? `: "${readText(element as Element).slice(0, 100)}"` : "";
}

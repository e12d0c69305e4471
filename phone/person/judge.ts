import type { Phone } from "../phone.ts";
import { read } from "./eyes.ts";
import { type Circumstances, type Sight, watch } from "./sight.ts";

/** What no customer should ever meet, whatever has gone wrong: a test fails for it wherever its steps have led. */
const RULES: [notice: string, look: (sight: Sight) => unknown][] = [
  [
    "the loading indicator is on, and nothing is out that could take it away",
    ({ isLoading, isAnythingToCome }) => isLoading && !isAnythingToCome,
  ],
  [
    "something is still to come on the page, and nothing is out that could bring it",
    (sight) => !sight.isAnythingToCome && sight.spinner,
  ],
  ["a text shows its markup", ({ raw }) => raw],
  [
    "the loading indicator lies on a dialog that asks for a tap",
    ({ isLoading, layers }) => isLoading && layers.find(({ words }) => words !== undefined),
  ],
  [
    "money may be moving, and no loading indicator says so",
    ({ isMoneyMoving, isLoading, layers }) => isMoneyMoving && !isLoading && layers.every(({ words }) => words === undefined),
  ],
  ["a layer lies over a page that it doesn't belong to", ({ layers }) => layers.find(({ isStray }) => isStray)],
  ["a dialog has no words", ({ layers }) => layers.find(({ words }) => words === "")],
  ["the bank was asked to call off a payment that it has carried out", ({ hasCalledOffTooLate }) => hasCalledOffTooLate],
];

/** Looks at the phone whenever nothing moves on it. What goes by within a moment, nobody notices. */
export function makeJudge(phone: Phone, circumstances: Circumstances) {
  const look = watch(phone, circumstances);
  /** What is wrong now, by each rule: it is told once, however long it stands. */
  const standing = new Map<string, unknown>();
  let noticed: string[] = [];

  return {
    look(moment: string): void {
      const sight = look();
      for (const [notice, judge] of RULES) {
        const found = judge(sight);
        const isNew = found && !standing.get(notice);
        standing.set(notice, found);
        if (isNew) noticed.push(`${moment} ${notice}${shown(found)}`);
      }
    },
    /** All since it was asked last, each with its moment. */
    noticed(): string[] {
      const all = noticed;
      noticed = [];
      return all;
    },
  };
}

function shown(found: unknown): string {
  const element = found instanceof Object && "element" in found ? found.element : found;
  return element instanceof Object && "checkVisibility" in element ? `: "${read(element as Element).slice(0, 100)}"` : "";
}

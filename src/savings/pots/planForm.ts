import { amountOn, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";
import { type Cycle, cyclesOf, type Day, daysOf, findDay, usualDay } from "./plan.ts";

interface PlanForm {
  /** Shows a plan for the customer to change. */
  show(cycle: Cycle | undefined, day: Day): void;
  /** Shows what a new plan begins with: the first cycle of the term, and its day if that is known. */
  begin(dayOfWeek?: string): void;
  /** What the customer has chosen. */
  read(): PlanFields & { amount: number };
}

/**
 * The part of a page where the customer says how often, how much and when. `term` is that of the pot, of which the cycles
 * depend. `dayOf` gives the day that a cycle begins with.
 */
export function planForm(page: string, term: () => string, dayOf: (cycle: string) => Day): PlanForm {
  let chosen: Cycle | undefined;
  let chosenDay = "";

  function show(cycle: Cycle | undefined, day: Day): void {
    chosen = cycle;
    setValueElement(`#${page}_cycle`, cycle?.label_item);
    showDay(day);
  }
  function showDay({ value, label_item }: Day): void {
    chosenDay = findDay(chosen?.cycle, value)?.value ?? value;
    setValueElement(`#${page}_day`, label_item);
  }

  bindClick(`#${page}_chooseCycle`, () => {
    const items = cyclesOf(term()).map((cycle, value) => ({ ...cycle, value }));
    if (items.length === 0) return sayUnknown();
    const now = items.find(({ cycle, unit }) => cycle === chosen?.cycle && unit === chosen.unit);
    pickItem(`#${page}_cycle`, items, (cycle) => show(cycle, dayOf(cycle.cycle)), now?.value);
  });
  bindClick(`#${page}_chooseDay`, () => {
    // The days depend on the cycle, which the term allows
    if (!chosen) return sayUnknown();
    const title = say("Chọn ngày trích chuyển", "Choose the day");
    pickItem(`#${page}_day`, daysOf(chosen.cycle), showDay, chosenDay, title);
  });

  return {
    show,
    begin(dayOfWeek = "") {
      const [first] = cyclesOf(term());
      show(first, usualDay(first ? dayOfWeek : ""));
    },
    read() {
      const amount = amountOn(`#${page}_partialAmount`);
      const { cycle: partialCycle = "", unit: partialCycleUnit = "" } = chosen ?? {};
      return { amount, partialCycle, partialCycleUnit, partialDate: chosenDay, partialAmount: amount ? String(amount) : "" };
    },
  };
}

const sayUnknown = () =>
  popUp(say("Không xác định được kỳ hạn. Quý khách vui lòng thử lại sau.", "The term isn't known. Please try again later."));

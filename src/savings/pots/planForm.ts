import { readAmountField, setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";
import { type Cycle, cyclesForTerm, type Day, daysForCycle, findDay, suggestedDay } from "./plan.ts";

interface PlanForm {
  /** Shows this cycle and this day. */
  show(cycle: Cycle | undefined, day: Day): void;
  /** Shows what a new plan begins with: the first cycle that the term allows, and its day if that is known. */
  begin(dayOfWeek?: string): void;
  /** Returns what the customer has chosen. */
  read(): PlanFields & { amount: number };
}

/** Binds the fields for regular transfers: how often, how much and when. `dayOf` returns the day that a cycle begins with. */
export function bindPlanForm(page: string, term: () => string, dayOf: (cycle: string) => Day): PlanForm {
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
    const items = cyclesForTerm(term()).map((cycle, value) => ({ ...cycle, value }));
    if (items.length === 0) return showUnknownTerm();
    const now = items.find(({ cycle, unit }) => cycle === chosen?.cycle && unit === chosen.unit);
    pickItem(`#${page}_cycle`, items, (cycle) => show(cycle, dayOf(cycle.cycle)), now?.value);
  });
  bindClick(`#${page}_chooseDay`, () => {
    // Without a cycle there are no days to choose from
    if (!chosen) return showUnknownTerm();
    const title = say("Chọn ngày trích chuyển", "Choose the day");
    pickItem(`#${page}_day`, daysForCycle(chosen.cycle), showDay, chosenDay, title);
  });

  return {
    show,
    begin(dayOfWeek = "") {
      const [first] = cyclesForTerm(term());
      show(first, suggestedDay(first ? dayOfWeek : ""));
    },
    read() {
      const amount = readAmountField(`#${page}_partialAmount`);
      const { cycle: partialCycle = "", unit: partialCycleUnit = "" } = chosen ?? {};
      return { amount, partialCycle, partialCycleUnit, partialDate: chosenDay, partialAmount: amount ? String(amount) : "" };
    },
  };
}

const showUnknownTerm = () =>
  popUp(say("Không xác định được kỳ hạn. Quý khách vui lòng thử lại sau.", "The term isn't known. Please try again later."));

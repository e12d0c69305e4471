import { readAmountField, writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";
import { type Frequency, findTransferDay, frequenciesForTerm, makeTransferDay, type TransferDay, transferDays } from "./plan.ts";

interface PlanForm {
  /** Selects a frequency and a day. */
  show(frequency: Frequency | undefined, day: TransferDay): void;
  /** Selects what a new plan starts with: the first frequency that the term allows, and `dayOfWeek` if that is known. */
  begin(dayOfWeek?: string): void;
  /** Returns the plan that the customer has entered. */
  read(): PlanFields & { amount: number };
}

/**
 * Binds a page's fields for regular transfers into a savings pot: the view's part "savings/plan". Call it at each visit, and then `begin`
 * or `show`, which select a frequency. `termMonths` returns the pot's term, such as "06", which decides how often money can be transferred.
 * `defaultDay` returns the day to select when the customer picks a frequency with the cycle "WEEK" or "MONTH".
 */
export function bindPlanForm(page: string, termMonths: () => string, defaultDay: (cycle: string) => TransferDay): PlanForm {
  let chosen: Frequency | undefined;
  let chosenDay = "";

  function show(frequency: Frequency | undefined, day: TransferDay): void {
    chosen = frequency;
    writeValue(`#${page}_cycle`, frequency?.label_item);
    showDay(day);
  }
  function showDay({ value, label_item }: TransferDay): void {
    chosenDay = findTransferDay(chosen?.cycle, value)?.value ?? value;
    writeValue(`#${page}_day`, label_item);
  }

  bindClick(`#${page}_chooseCycle`, () => {
    const items = frequenciesForTerm(termMonths()).map((frequency, value) => ({ ...frequency, value }));
    if (items.length === 0) return showUnknownTerm();
    const selected = items.find(({ cycle, unit }) => cycle === chosen?.cycle && unit === chosen.unit);
    openPicker(`#${page}_cycle`, items, (frequency) => show(frequency, defaultDay(frequency.cycle)), selected?.value);
  });
  bindClick(`#${page}_chooseDay`, () => {
    // Without a frequency there are no days to choose from
    if (!chosen) return showUnknownTerm();
    const title = say("Chọn ngày trích chuyển", "Choose the day");
    openPicker(`#${page}_day`, transferDays(chosen.cycle), showDay, chosenDay, title);
  });

  return {
    show,
    begin(dayOfWeek = "") {
      const [first] = frequenciesForTerm(termMonths());
      show(first, makeTransferDay(first ? dayOfWeek : ""));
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

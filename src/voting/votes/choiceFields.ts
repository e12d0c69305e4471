import { makeAmountInput } from "../../platform/widgets/amountInput.ts";
import { find, type SelectorOrElement } from "../../screen/elements.ts";
import type { Choice } from "../functions.ts";

/** The highest number of people that the customer can predict. */
export const MAX_VOTERS = 9_999_999;

/** A choice on the vote page, with what the customer has entered for it. */
export interface ChoiceFields {
  choice: Choice;
  isPicked(): boolean;
  /** Returns the customer's prediction of how many people will vote as they do, in plain digits. Empty if they have entered none. */
  count(): string;
}

/**
 * Binds the tick boxes of choices on the vote page, and the fields beside them, in which the customer predicts how many will vote the same.
 * Call it when the markup from `makeGroupHtml` is on the page, with the same `indexOf`.
 * Returns an object for each choice that has a tick box: the choice, and functions that read what the customer has entered for it.
 */
export function bindChoiceFields(choices: Choice[], indexOf: (choice: Choice) => number): ChoiceFields[] {
  const rows = choices.flatMap((choice) => {
    const index = indexOf(choice);
    const box = input(`c_choice${index}`);
    const field = input(`c_voteNumber${index}`);
    if (!field) return [];
    const count = makeAmountInput(field, MAX_VOTERS);
    return box ? { choice, box, field, count, earlier: find(`c_voteInputBefore${index}`) } : [];
  });
  const updateRows = () => {
    for (const { box, field, earlier } of rows) {
      if (!box.checked) field.value = "";
      for (const hint of earlier) hint.hidden = !box.checked;
    }
  };
  for (const { box, field, count } of rows) {
    box.addEventListener("change", updateRows);
    // Typing a number picks its choice
    field.addEventListener("input", () => {
      box.checked = count.get() !== "";
      updateRows();
    });
  }
  return rows.map(({ choice, box, count }) => ({ choice, isPicked: () => box.checked, count: count.get }));
}

const input = (ref: SelectorOrElement): HTMLInputElement | undefined => find(ref).find((el) => el instanceof HTMLInputElement);

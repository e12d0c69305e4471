import { amountInput } from "../../platform/widgets/amountInput.ts";
import { find, type Ref } from "../../screen/elements.ts";
import type { Choice } from "../functions.ts";

/** The highest number of people that the customer can predict. */
export const MAX_VOTERS = 9_999_999;

/** A choice in a list, with what the customer has entered for it. */
export interface ListChoice {
  choice: Choice;
  isPicked(): boolean;
  /** Returns how many people are predicted to vote the same way, as plain digits, or an empty text. */
  count(): string;
}

/** Binds the controls of choices. Typing a number picks its choice, and a choice that isn't picked loses its number. */
export function bindListChoices(choices: Choice[], placeOf: (choice: Choice) => number): ListChoice[] {
  const rows = choices.flatMap((choice) => {
    const place = placeOf(choice);
    const box = input(`c_choice${place}`);
    const field = input(`c_voteNumber${place}`);
    if (!field) return [];
    const count = amountInput(field, MAX_VOTERS);
    return box ? { choice, box, field, count, earlier: find(`c_voteInputBefore${place}`) } : [];
  });
  const updateRows = () => {
    for (const { box, field, earlier } of rows) {
      if (!box.checked) field.value = "";
      for (const hint of earlier) hint.hidden = !box.checked;
    }
  };
  for (const { box, field, count } of rows) {
    box.addEventListener("change", updateRows);
    field.addEventListener("input", () => {
      box.checked = count.get() !== "";
      updateRows();
    });
  }
  return rows.map(({ choice, box, count }) => ({ choice, isPicked: () => box.checked, count: count.get }));
}

const input = (ref: Ref): HTMLInputElement | undefined => find(ref).find((el) => el instanceof HTMLInputElement);

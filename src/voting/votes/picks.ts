import { amountInput } from "../../platform/widgets/amountInput.ts";
import { find, type Ref } from "../../screen/elements.ts";
import type { Choice } from "../functions.ts";

/** How many people may be predicted to vote in the same way. */
export const MOST_VOTERS = 9_999_999;

/** A choice of a list, and how many people are predicted to make it, too. */
export interface Pick {
  choice: Choice;
  isPicked(): boolean;
  /** The plain digits; empty when there are none. */
  count(): string;
}

/** Links the controls of a group: a number picks its choice, and what isn't picked has no number. */
export function linkPicks(choices: Choice[], placeOf: (choice: Choice) => number): Pick[] {
  const rows = choices.flatMap((choice) => {
    const place = placeOf(choice);
    const box = input(`c_choice${place}`);
    const field = input(`c_voteNumber${place}`);
    if (!field) return [];
    const count = amountInput(field, MOST_VOTERS);
    return box ? { choice, box, field, count, earlier: find(`c_voteInputBefore${place}`) } : [];
  });
  const settle = () => {
    for (const { box, field, earlier } of rows) {
      if (!box.checked) field.value = "";
      for (const hint of earlier) hint.hidden = !box.checked;
    }
  };
  for (const { box, field, count } of rows) {
    box.addEventListener("change", settle);
    field.addEventListener("input", () => {
      box.checked = count.get() !== "";
      settle();
    });
  }
  return rows.map(({ choice, box, count }) => ({ choice, isPicked: () => box.checked, count: count.get }));
}

const input = (ref: Ref): HTMLInputElement | undefined => find(ref).find((el) => el instanceof HTMLInputElement);

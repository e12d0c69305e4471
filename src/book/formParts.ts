import { tidyCode } from "../core/checks.ts";
import { escapeText, unescapeText } from "../core/values.ts";
import { findIn } from "../screen/elements.ts";
import { readField, writeValue } from "../screen/fields/fields.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { openPicker } from "../screen/layers/pickers.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { getText } from "../texts/texts.ts";
import type { Book } from "./book.ts";
import type { ChangeOutcome } from "./change.ts";

/** Opens the page with the transaction book's form. Fill in its fields first. `isEdit` is true to change an entry, false to add one. */
export function openFormPage(book: Book, isEdit: boolean): void {
  const { formPage: page, formTitle } = book.screen;
  setTitle(page, formTitle(book, isEdit));
  writeValue(`#${page}_save`, getText(isEdit ? "common.save" : "auto_payment.add_label"));
  changePage(page);
}

/** Tells the customer whether an entry was saved. If anything may have changed, `goToList` runs when they close the message. */
export function showSaveOutcome(outcome: ChangeOutcome, isEdit: boolean, goToList: () => void): void {
  if (!outcome.isDone) return outcome.show(outcome.mayHaveChanged ? goToList : undefined);
  showPersistentNotice(getText(isEdit ? "auto_payment.saveContactTrans" : "auto_payment.addSuccess"), { handler: goToList });
}

/** Writes the customer's choice on the button that opens its list, or `placeholder` in grey if there is none. */
export function showPickedText(buttonId: string, picked: string | undefined, placeholder = ""): void {
  const labels = findIn(`#${buttonId}`, "b");
  writeValue(labels, picked || placeholder);
  for (const label of labels) for (const style of ["grey", "no-bold"]) label.classList.toggle(style, !picked);
}

/** Opens a list over the page, with `current` marked. The item that the customer picks goes to `onPick`, and its name onto the button. */
export function openItemPicker<T>(
  buttonId: string,
  items: T[],
  nameOf: (item: T) => string,
  current: T | undefined,
  onPick: (item: T) => void,
): void {
  const rows = items.map((item, i) => ({ label_item: nameOf(item), value: i + 1, item }));
  const marked = rows.find(({ item }) => item === current)?.value ?? "none";
  openPicker(`#${buttonId} b`, rows, ({ item }) => onPick(item), marked);
}

/** Returns the code or number in a field as the bank stores it: in capitals, with "&amp;" for "&". Loaded entries have the plain "&". */
export const readCode = (fieldId: string): string => escapeText(tidyCode(unescapeText(readField(`#${fieldId}`))).toUpperCase());

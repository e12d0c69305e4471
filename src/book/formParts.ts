import { escapeText, unEscape } from "../core/values.ts";
import { findIn } from "../screen/elements.ts";
import { readField, setValueElement } from "../screen/fields/fields.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { pickItem } from "../screen/layers/pickers.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { getText } from "../texts/texts.ts";
import type { Book } from "./book.ts";
import type { ChangeOutcome } from "./change.ts";

/** Shows the form of the book's screen, with the title for a changed or a new entry. */
export function showForm(book: Book, isEdit: boolean): void {
  const { form: page, formTitle } = book.screen;
  setTitle(page, formTitle(book, isEdit));
  setValueElement(`#${page}_save`, getText(isEdit ? "common.save" : "auto_payment.add_label"));
  changePage(page);
}

/** Shows whether an entry was saved. Then `goToList` runs, except after a refusal that changed nothing: the form stays. */
export function showOutcome(outcome: ChangeOutcome, isEdit: boolean, goToList: () => void): void {
  if (!outcome.isDone) return outcome.tell(outcome.mayHaveChanged ? goToList : undefined);
  showPersistentNotice(getText(isEdit ? "auto_payment.saveContactTrans" : "auto_payment.addSuccess"), { handler: goToList });
}

/** Shows the picked text on a picker's button, or the placeholder in grey. */
export function showPickedText(id: string, picked: string | undefined, placeholder = ""): void {
  const place = findIn(`#${id}`, "b");
  setValueElement(place, picked || placeholder);
  for (const words of place) for (const look of ["grey", "no-bold"]) words.classList.toggle(look, !picked);
}

/** Lets the customer pick one item from a list over the page. */
export function openItemPicker<T>(
  id: string,
  items: T[],
  nameOf: (one: T) => string,
  current: T | undefined,
  picked: (one: T) => void,
): void {
  const rows = items.map((one, i) => ({ label_item: nameOf(one), value: i + 1, one }));
  const marked = rows.find(({ one }) => one === current)?.value ?? "none";
  pickItem(`#${id} b`, rows, ({ one }) => picked(one), marked);
}

/** Reads a typed code or number as the bank stores it: in capitals, with HTML entities. */
export const readCode = (id: string): string =>
  escapeText(
    unEscape(readField(`#${id}`))
      .trim()
      .toUpperCase(),
  );

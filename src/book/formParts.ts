import { escapeText, unEscape } from "../core/values.ts";
import { findIn } from "../screen/elements.ts";
import { setValueElement, typedIn } from "../screen/fields/fields.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { pickItem } from "../screen/layers/pickers.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { setTitle } from "../screen/pages/header.ts";
import { getText } from "../texts/texts.ts";
import type { Book } from "./book.ts";
import type { ChangeOutcome } from "./change.ts";

/** Brings up the form of the book's screen, for an entry that is changed or for a new one. */
export function showForm(book: Book, isEdit: boolean): void {
  const { form: page, formTitle } = book.screen;
  setTitle(page, formTitle(book, isEdit));
  setValueElement(`#${page}_save`, getText(isEdit ? "common.save" : "auto_payment.add_label"));
  changePage(page);
}

/** Tells what has become of a save. `leave` leads to the list, which shows it. */
export function tellOutcome(outcome: ChangeOutcome, isEdit: boolean, leave: () => void): void {
  if (!outcome.isDone) return outcome.tell(outcome.mayHaveChanged ? leave : undefined);
  showPersistentNotice(getText(isEdit ? "auto_payment.saveContactTrans" : "auto_payment.addSuccess"), { handler: leave });
}

/** Writes what has been picked, or what is to be picked, into a button for it. */
export function showPicked(id: string, picked: string | undefined, toPick = ""): void {
  const place = findIn(`#${id}`, "b");
  setValueElement(place, picked || toPick);
  for (const words of place) for (const look of ["grey", "no-bold"]) words.classList.toggle(look, !picked);
}

/** Has the customer pick one of a few, from a list over the page. */
export function pickOne<T>(
  id: string,
  all: T[],
  nameOf: (one: T) => string,
  current: T | undefined,
  picked: (one: T) => void,
): void {
  const items = all.map((one, i) => ({ label_item: nameOf(one), value: i + 1, one }));
  const marked = items.find(({ one }) => one === current)?.value ?? "none";
  pickItem(`#${id} b`, items, ({ one }) => picked(one), marked);
}

/** A code or number as the book keeps it: in capitals, with the signs of markup as entities. */
export const typedCode = (id: string): string =>
  escapeText(
    unEscape(typedIn(`#${id}`))
      .trim()
      .toUpperCase(),
  );

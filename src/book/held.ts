import { type Many, toArrayObject, unEscape } from "../core/values.ts";
import type { Book } from "./book.ts";
import { inquire } from "./change.ts";
import type { BookEntry, Tab } from "./functions.ts";

/** The request for what the bank holds of a half of the book. */
export const forEntries = ({ categoryCode }: Book, tab: Tab) => ({ header: { categoryCode }, inputType: tab });

/** The entries of an answer as the customer knows them: the bank keeps what they have typed with entities for the signs of markup. */
export const readEntries = (held?: Many<BookEntry>): BookEntry[] =>
  toArrayObject(held).map((entry) => {
    const { inputValue = "", objectValue = "", message = "" } = entry;
    return { ...entry, inputValue: unEscape(inputValue), objectValue: unEscape(objectValue), message: unEscape(message) };
  });

/** The bank's word for a half without any entry. */
export const EMPTY = "ZLV-5010";

/** What stands in the half before the customer now, in the midst of a change. Nothing when the bank doesn't say. */
export async function entriesNow(book: Book): Promise<BookEntry[] | undefined> {
  const held = await inquire("getListProductRecently", forEntries(book, book.tab), { signed: [book.tab] });
  if (held.isDone) return readEntries(held.answer.listProductRecently);
  return held.code === EMPTY ? [] : undefined;
}

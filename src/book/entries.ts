import { type OneOrMany, toArray, unescapeText } from "../core/values.ts";
import type { Book } from "./book.ts";
import { askDuringChange } from "./change.ts";
import type { BookEntry, Tab } from "./functions.ts";

/** Returns the request for the entries of a tab. */
export const makeEntriesRequest = ({ categoryCode }: Book, tab: Tab) => ({ header: { categoryCode }, inputType: tab });

/** Returns the bank's entries as an array, with the HTML entities decoded in what customers have typed. */
export const readEntries = (entries?: OneOrMany<BookEntry>): BookEntry[] =>
  toArray(entries).map((entry) => {
    const { inputValue: number = "", objectValue = "", message = "" } = entry;
    return { ...entry, inputValue: unescapeText(number), objectValue: unescapeText(objectValue), message: unescapeText(message) };
  });

/** The bank's result code for a tab without entries. */
export const NO_ENTRIES = "ZLV-5010";

/** Asks the bank which entries the book's open tab has now. Call it only during a change to the book. Resolves to undefined if it fails. */
export async function fetchCurrentEntries(book: Book): Promise<BookEntry[] | undefined> {
  const outcome = await askDuringChange("getListProductRecently", makeEntriesRequest(book, book.tab), { signed: [book.tab] });
  if (outcome.isDone) return readEntries(outcome.answer.listProductRecently);
  return outcome.code === NO_ENTRIES ? [] : undefined;
}

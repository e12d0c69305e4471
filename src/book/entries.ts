import { type Many, toArrayObject, unEscape } from "../core/values.ts";
import type { Book } from "./book.ts";
import { askBetweenSteps } from "./change.ts";
import type { BookEntry, Tab } from "./functions.ts";

/** Makes the request for the entries of a tab. */
export const entriesRequest = ({ categoryCode }: Book, tab: Tab) => ({ header: { categoryCode }, inputType: tab });

/** Returns the entries of an answer. Decodes the HTML entities with which the bank stores what customers have typed. */
export const readEntries = (answered?: Many<BookEntry>): BookEntry[] =>
  toArrayObject(answered).map((entry) => {
    const { inputValue = "", objectValue = "", message = "" } = entry;
    return { ...entry, inputValue: unEscape(inputValue), objectValue: unEscape(objectValue), message: unEscape(message) };
  });

/** The bank's result code for a tab without entries. */
export const NO_ENTRIES = "ZLV-5010";

/** Asks the bank during a change for the entries of the open tab. Resolves to undefined if it refuses or doesn't answer. */
export async function fetchCurrentEntries(book: Book): Promise<BookEntry[] | undefined> {
  const outcome = await askBetweenSteps("getListProductRecently", entriesRequest(book, book.tab), { signed: [book.tab] });
  if (outcome.isDone) return readEntries(outcome.answer.listProductRecently);
  return outcome.code === NO_ENTRIES ? [] : undefined;
}

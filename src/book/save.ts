import { state } from "../core/state.ts";
import type { ChosenSource } from "../funds/picker.ts";
import { type Book, CARD_REPAYMENT } from "./book.ts";
import { change, type Outcome } from "./change.ts";
import type { BookEntry, EntryRequest } from "./functions.ts";

/** What a form says of an entry. The rest follows from the book and from who is signed in. */
export type EntryToSave = Omit<EntryRequest, "header" | "id" | "accountEwallet" | "userId">;

/** Writes an entry, new or in place of `earlier`. */
export function saveEntry(
  { categoryCode }: Book,
  entry: EntryToSave,
  source?: Pick<ChosenSource, "sourceType" | "sourceObjectNumber">,
  earlier?: BookEntry,
): Promise<Outcome<"addProductRecently">> {
  const { productCode, inputValue, saveStatus } = entry;
  const accountEwallet = source?.sourceObjectNumber ?? "";
  return change(earlier ? "modifyProductRecently" : "addProductRecently", {
    header: {
      productCode,
      providerCode: productCode,
      categoryCode,
      sourceType: source?.sourceType,
      sourceValues: accountEwallet,
    },
    ...entry,
    ...(earlier && { id: earlier.id }),
    accountEwallet,
    userId: state.USERID,
    _signature: [inputValue, saveStatus, accountEwallet],
  });
}

/** A card is no longer repaid, but the rest of the change has failed: its entry must not say that it is. */
export function admitEnd(book: Book, entry: BookEntry): ReturnType<typeof saveEntry> {
  const { inputValue = "", objectValue } = entry;
  return saveEntry(book, { productCode: CARD_REPAYMENT, inputValue, objectValue, saveStatus: "S" }, undefined, entry);
}

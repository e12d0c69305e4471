import { restoreBankValues } from "../core/answer.ts";
import { unescapeText } from "../core/values.ts";
import type { ChosenSource } from "../funds/picker.ts";
import { user } from "../session/user.ts";
import { type Book, CARD_REPAYMENT, isCardEntry, isPaidAutomatically } from "./book.ts";
import { type ChangeOutcome, runWithRetry, sendStep } from "./change.ts";
import { fetchCurrentEntries } from "./entries.ts";
import type { BookEntry, EntryRequest } from "./functions.ts";

/** The values of an entry that a form knows. `saveEntry` adds the rest. */
export type EntryToSave = Omit<EntryRequest, "header" | "id" | "userId">;

/** The account, card or wallet that the bank pays an entry from. */
export type EntrySource = Pick<ChosenSource, "sourceType" | "sourceObjectNumber"> & { sourceId?: string };

/**
 * Saves a new entry of the transaction book, or changes `oldEntry`. Automatic payments come from `source`, or else from the default wallet.
 * Call `beginChange` before, and `showSaveOutcome` after. If either entry is for a credit card, use `savePayeeAndRepayment`.
 */
export function saveEntry(book: Book, entry: EntryToSave, source?: EntrySource, oldEntry?: BookEntry): Promise<ChangeOutcome> {
  const { productCode, inputValue, saveStatus } = entry;
  // The bank keeps a value that isn't sent. If an automatic payment ends, or comes from the default wallet, the account is sent empty
  const noAccount = [entry, oldEntry ?? {}].some(isPaidAutomatically) ? "" : undefined;
  const { sourceType, sourceId, sourceObjectNumber: accountEwallet = noAccount } = source ?? {};
  const header = { productCode, categoryCode: book.categoryCode, sourceType, sourceValues: accountEwallet };
  // For a card that isn't repaid automatically, the account goes into the header alone
  const sendsAccount = accountEwallet !== undefined && (isPaidAutomatically(entry) || !isCardEntry(entry));
  const fields = { ...entry, ...(sendsAccount && { accountEwallet }), userId: user().id };
  const options = { signed: [inputValue, saveStatus, accountEwallet] };
  if (oldEntry) {
    return runWithRetry(() =>
      sendStep("modifyProductRecently", { header, ...fields, id: restoreBankValues(oldEntry).id }, options),
    );
  }
  // The account's id is sent only when a card is registered for the first time
  const newHeader = { ...header, providerCode: productCode, ...(saveStatus === "CO" && { sourceId }) };
  return runWithRetry(
    () => sendStep("addProductRecently", { header: newHeader, ...fields }, options),
    () => isNewEntrySaved(book, entry),
  );
}

/** Asks the bank whether a new entry was saved although no answer came. Undefined means unknown: the entry mustn't be sent again. */
async function isNewEntrySaved(book: Book, { inputValue, saveStatus }: EntryToSave): Promise<boolean | undefined> {
  const knownIds = book.entries[book.tab]?.map(({ id }) => id);
  if (!knownIds) return undefined;
  const current = await fetchCurrentEntries(book);
  // Compares no product codes, as the bank may have saved a transfer under another one
  const isSaved = current?.some(
    (entry) => !knownIds.includes(entry.id) && entry.inputValue?.toUpperCase() === unescapeText(inputValue).toUpperCase(),
  );
  // An automatic payment that isn't listed yet may still be saved, and a second one would pay twice
  return isSaved || saveStatus !== "SO" ? isSaved : undefined;
}

/** Saves in an entry that its credit card is no longer repaid automatically. Cancel the repayment at the bank first. */
export function saveAsNotRepaid(book: Book, entry: BookEntry): Promise<ChangeOutcome> {
  const { inputValue = "", objectValue } = entry;
  return saveEntry(book, { productCode: CARD_REPAYMENT, inputValue, objectValue, saveStatus: "S" }, undefined, entry);
}

import { restoreBankValues } from "../../core/answer.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Book, isOnlyRepaymentEntry } from "../book.ts";
import { cancelRepaymentBeforeChange, showBookMayBeWrong, showRepaymentLost } from "../cards/repayment.ts";
import { beginChange, DONE, runWithRetry, sendStep } from "../change.ts";
import { fetchCurrentEntries } from "../entries.ts";
import type { BookEntry } from "../functions.ts";
import { saveAsNotRepaid } from "../save.ts";

/** Asks the customer whether to delete an entry of the transaction book. `onAgreed` runs if they say yes. */
export function confirmDeletion(onAgreed: () => void): void {
  const question = say(
    "Quý khách có chắc chắn muốn xoá danh bạ giao dịch này?",
    "Are you sure you want to delete this transaction contact?",
  );
  confirm(question, { title: getText("common.confirm"), labelClose: getText("wl.cancel"), handler: onAgreed });
}

/**
 * Deletes an entry without asking the customer, and cancels its card's repayment if no other entry has that. Shows the outcome, then runs
 * `onChanged` if anything may have changed. Unless `isSurelyGone` is true, load the list again then.
 */
export async function deleteEntry(book: Book, entry: BookEntry, onChanged: (isSurelyGone: boolean) => void): Promise<void> {
  beginChange();
  const { tab, categoryCode } = book;
  const isOnlyEntry = isOnlyRepaymentEntry(book, entry);
  const onClosed = () => onChanged(false);
  // Without an entry, the customer wouldn't see that the card is still repaid
  const ended = isOnlyEntry ? await cancelRepaymentBeforeChange(book, { entry }) : DONE;
  if (!ended.isDone) return ended.mayHaveChanged ? showBookMayBeWrong(onClosed) : ended.show();
  const removed = await runWithRetry(
    () => sendStep("removeProductRecently", { header: { categoryCode }, id: restoreBankValues(entry).id ?? "" }),
    async () => (await fetchCurrentEntries(book))?.every(({ id }) => id !== entry.id),
  );
  if (removed.isDone) {
    book.entries[tab] = book.entries[tab]?.filter((other) => other !== entry);
    return showPersistentNotice(getText("auto_payment.delSuccessContact"), { handler: () => onChanged(true) });
  }
  if (isOnlyEntry) return ((await saveAsNotRepaid(book, entry)).isDone ? showRepaymentLost : showBookMayBeWrong)(onClosed);
  removed.show(removed.mayHaveChanged ? onClosed : undefined);
}

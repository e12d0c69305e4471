import { toBankForm } from "../../core/answer.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Book, isOnlyRepaymentEntry } from "../book.ts";
import { cancelBeforeChange, showBookMayBeWrong, showRepaymentEnded } from "../cards/repayment.ts";
import { beginChange, DONE, sendStep, withRetry } from "../change.ts";
import { fetchCurrentEntries } from "../entries.ts";
import type { BookEntry } from "../functions.ts";
import { saveAsNotRepaid } from "../save.ts";

/** Asks the customer whether to delete an entry. */
export function confirmRemoval(agreed: () => void): void {
  const question = say(
    "Quý khách có chắc chắn muốn xoá danh bạ giao dịch này?",
    "Are you sure you want to delete this transaction contact?",
  );
  confirm(question, {
    title: getText("common.confirm"),
    labelClose: getText("wl.cancel"),
    handler: agreed,
  });
}

/**
 * Deletes an entry, and first ends its card's repayment if no other entry shows it. `changed` runs once the customer has read the outcome;
 * `isGone` is false if the entry may still be there, perhaps without its repayment. It doesn't run if nothing has changed.
 */
export async function removeEntry(book: Book, entry: BookEntry, changed: (isGone: boolean) => void): Promise<void> {
  beginChange();
  const { tab, categoryCode } = book;
  const isOnlyEntry = isOnlyRepaymentEntry(book, entry);
  const showAgain = () => changed(false);
  // A card that no entry shows must not be repaid any longer
  const ended = isOnlyEntry ? await cancelBeforeChange(book, { entry }) : DONE;
  if (!ended.isDone) return ended.mayHaveChanged ? showBookMayBeWrong(showAgain) : ended.tell();
  const removed = await withRetry(
    () => sendStep("removeProductRecently", { header: { categoryCode }, id: toBankForm(entry).id ?? "" }),
    async () => (await fetchCurrentEntries(book))?.every(({ id }) => id !== entry.id),
  );
  if (removed.isDone) {
    book.entries[tab] = book.entries[tab]?.filter((one) => one !== entry);
    return showPersistentNotice(getText("auto_payment.delSuccessContact"), { handler: () => changed(true) });
  }
  if (isOnlyEntry) return ((await saveAsNotRepaid(book, entry)).isDone ? showRepaymentEnded : showBookMayBeWrong)(showAgain);
  removed.tell(removed.mayHaveChanged ? showAgain : undefined);
}

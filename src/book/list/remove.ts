import { asItCame } from "../../core/answer.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { showPersistentNotice } from "../../screen/layers/persistentNotice.ts";
import { getText, say } from "../../texts/texts.ts";
import { type Book, holdsRepayment } from "../book.ts";
import { endRepaymentFirst, sayEnded, sayUnsure } from "../cards/repayment.ts";
import { beginChange, change, DONE, surely } from "../change.ts";
import type { BookEntry } from "../functions.ts";
import { entriesNow } from "../held.ts";
import { admitEnd } from "../save.ts";

export function askToRemove(agreed: () => void): void {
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
 * Takes an entry out of the book. `changed` runs when the customer has read what has become of it: it is gone, or it is still there
 * without what the bank did for it.
 */
export async function removeEntry(book: Book, entry: BookEntry, changed: (isGone: boolean) => void): Promise<void> {
  beginChange();
  const { tab, categoryCode } = book;
  const isLast = holdsRepayment(book, entry);
  const showAgain = () => changed(false);
  // A card that no entry shows must not go on being repaid
  const ended = isLast ? await endRepaymentFirst(book, { entry }) : DONE;
  if (!ended.isDone) return ended.mayHaveChanged ? sayUnsure(showAgain) : ended.tell();
  const removed = await surely(
    () => change("removeProductRecently", { header: { categoryCode }, id: asItCame(entry).id ?? "" }),
    async () => (await entriesNow(book))?.every(({ id }) => id !== entry.id),
  );
  if (removed.isDone) {
    book.entries[tab] = book.entries[tab]?.filter((one) => one !== entry);
    return showPersistentNotice(getText("auto_payment.delSuccessContact"), { handler: () => changed(true) });
  }
  if (isLast) return ((await admitEnd(book, entry)).isDone ? sayEnded : sayUnsure)(showAgain);
  removed.tell(removed.mayHaveChanged ? showAgain : undefined);
}

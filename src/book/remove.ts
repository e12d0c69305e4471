import { confirm, popUp } from "../screen/layers/dialogs.ts";
import { getText, say } from "../texts/texts.ts";
import { type Book, isCard } from "./book.ts";
import { change } from "./change.ts";
import type { BookEntry } from "./functions.ts";
import { cancelRepayment } from "./repayment.ts";

/** Takes an entry out of the book once the customer has agreed. `removed` runs when they have read that it is gone. */
export function askToRemove(book: Book, entry: BookEntry, removed: () => void): void {
  const question = say(
    "Quý khách có chắc chắn muốn xoá danh bạ giao dịch này?",
    "Are you sure you want to delete this transaction contact?",
  );
  confirm(question, {
    title: getText("common.confirm"),
    label: say("Đồng ý", "Agree"),
    labelClose: say("Huỷ", "Cancel"),
    handler: () => void remove(book, entry, removed),
  });
}

async function remove(book: Book, entry: BookEntry, removed: () => void): Promise<void> {
  const { tab } = book;
  // A card that no entry shows must not go on being repaid
  if (isCard(entry) && entry.saveStatus === "CO" && !(await cancelRepayment(book, entry))) return;
  const answer = await change("removeProductRecently", { header: { categoryCode: book.categoryCode }, id: entry.id ?? "" });
  if (!answer.isDone) return;
  book.entries[tab] = book.entries[tab]?.filter((one) => one !== entry);
  popUp(getText("auto_payment.delSuccessContact"), { handler: removed });
}

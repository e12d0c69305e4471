import { tellSurely } from "../../screen/layers/mustRead.ts";
import { say } from "../../texts/texts.ts";
import { type Book, isCard, ruleOf } from "../book.ts";
import {
  agreesToReplace,
  endRepayment,
  endRepaymentFirst,
  endRepaymentOf,
  replaceRepayment,
  type Started,
  startRepayment,
  type Terms,
} from "../cards/repayment.ts";
import { type ChangeOutcome, DONE, type Failure, sayUnknown } from "../change.ts";
import type { BookEntry, Card } from "../functions.ts";
import { admitEnd, type EntryToSave, saveEntry } from "../save.ts";

export interface PayeeChange {
  wanted: EntryToSave;
  terms: Omit<Terms, "keptUnder">;
  /** The card that is to be repaid automatically. */
  repaid?: Card;
  /** What is being changed, and its card if it has one; nothing while a payee is added. */
  entry?: BookEntry;
  entryCard?: Card;
}

/**
 * The bank's order for a card and the entry that shows it change together: neither may say what the other doesn't do. When the
 * change fails halfway, what has been done of it is taken back, or the customer reads what is left of it.
 */
export async function changePayee(
  book: Book,
  { wanted, terms: agreed, repaid, entry, entryCard }: PayeeChange,
): Promise<ChangeOutcome> {
  const terms: Terms = { ...agreed, keptUnder: entry ? "cardId" : "cardNumber" };
  const earlier = entry && isCard(entry) ? entry : undefined;
  const wasRepaid = earlier?.saveStatus === "CO";
  const isSameCard = repaid !== undefined && repaid.cardId === earlier?.inputValue;
  // An order that was given at the counter is none of this entry's
  if (earlier && wasRepaid && !isSameCard) {
    const ended = await endRepaymentFirst(book, { entry: earlier, card: entryCard, terms });
    if (!ended.isDone) return ended;
  }
  let started: Started = DONE;
  if (repaid && isSameCard) started = { ...(await replaceRepayment(book, repaid, terms)), wasThere: true };
  else if (repaid) started = await startRepayment(book, repaid, terms, entry ? () => true : agreesToReplace);

  // Only a first order brings its account's id
  const source = started.isRenewed && terms.source ? { ...terms.source, sourceId: undefined } : terms.source;
  const saved = started.isDone ? await saveEntry(book, wanted, source, entry) : started;
  if (saved.isDone) return saved;
  // What may have been written needs its order
  if (started.isDone && saved.mayHaveChanged) return repaid ? { ...saved, tell: sayUnshown } : saved;

  const mayBeStarted = started.isDone || started.mayHaveChanged;
  const isItsOwn = isSameCard && wasRepaid;
  // An order that was there before can't be had back: what has taken its place must not end, too
  const isLeft =
    repaid && mayBeStarted && !isItsOwn && (started.wasThere || !(await endRepayment(book, { card: repaid, terms })).isDone);
  const isToResume = earlier && wasRepaid && (!isSameCard || mayBeStarted);
  const notResumed = isToResume ? await resumeRepayment(book, earlier, terms, entryCard) : undefined;
  const tell = isLeft ? sayUnshown : notResumed;
  return tell ? { ...saved, mayHaveChanged: true, tell } : saved;
}

/** The bank repays a card, or may do so, and that couldn't be brought into the book nor taken back. */
function sayUnshown(read?: () => void): void {
  const text = say(
    "Thẻ có thể đang được trả tự động mà danh bạ giao dịch chưa ghi điều đó. Quý khách vui lòng xem lại danh bạ và lưu lại thẻ.",
    "The card may be repaid automatically without your transaction contacts saying so. Please look at them and save the card again.",
  );
  tellSurely(text, { handler: read });
}

/** The change has failed, and what the bank did for the entry's card has ended all the same. */
function sayEnded(read?: () => void): void {
  const text = say(
    "Thay đổi chưa được ghi nhận, và thẻ đã lưu trước đó không còn được trả tự động. Quý khách vui lòng xem lại danh bạ và lưu lại thẻ.",
    "The change wasn't made, and the card that you had saved is no longer repaid automatically. Please look at your transaction contacts and save the card again.",
  );
  tellSurely(text, { handler: read });
}

/**
 * Has the bank repay an entry's card as the entry says. Where that fails, the entry no longer says so, and the customer is to be told
 * what this gives.
 */
async function resumeRepayment(book: Book, entry: BookEntry, terms: Terms, card?: Card): Promise<Failure["tell"] | undefined> {
  const { sourceType = "", sourceValue: sourceObjectNumber = "" } = entry;
  const rule = ruleOf(entry);
  const source = { sourceType, sourceObjectNumber };
  if (card && rule && (await replaceRepayment(book, card, { rule, source, keptUnder: "cardId" })).isDone) return;
  if (!(await endRepaymentOf(book, { entry, card, terms })).isDone) return sayUnknown;
  await admitEnd(book, entry);
  return sayEnded;
}

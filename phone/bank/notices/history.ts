import { formatDate } from "../../../src/core/dates.ts";
import type { PastTransaction } from "../../../src/notices/detail/functions.ts";
import type { Item } from "../../../src/notices/detail/items.ts";
import { checkFields } from "../checks.ts";
import { type Handlers, Refusal, type RequestContext } from "../context.ts";
import { perCustomer, type Store } from "../store.ts";

type Say = RequestContext["say"];

/** A text in Vietnamese and in English. */
export type BilingualText = readonly [vi: string, en: string];

/** A transaction in the customer's history. */
export interface HistoryTransaction {
  transId: string;
  productCode: string;
  productId: string;
  productCategoryCode: string;
  time: Date;
  amount: number;
  /** The title that the app shows above the amount. */
  title: BilingualText;
  /** The person or company that has got the money, or has sent it. */
  otherParty: { name: string; number: string };
  content: string;
  isFailed?: boolean;
  /** Returns the items that only the details of this kind of transaction have. */
  makeExtraItems?: (say: Say) => Item[];
  /** For a gift: its sender and what they have chosen. */
  gift?: PastTransaction;
  isThanked?: boolean;
}

const historyOf = perCustomer<HistoryTransaction[]>(() => []);

/** Adds a transaction to the customer's history. */
export function addToHistory(store: Store, transaction: HistoryTransaction): HistoryTransaction {
  historyOf(store).push(transaction);
  return transaction;
}

/** The bank's functions for past transactions and their details. */
export const history: Handlers<
  | "getTransactionHistory"
  | "getTransactionDetail"
  | "getTransDetail4OnlyNotiSticky"
  | "getTransDetailWithoutTrans"
  | "getHistoryOverDraft"
  | "savViewRedeemHistory"
  | "giveThanks4Gift"
> = {
  getTransactionHistory({ transId }, context) {
    context.checkSignature();
    const { productCategoryCode, productId, amount, gift } = findRequestedTransaction(context, transId);
    return { transactionHistories: [{ productCategoryCode, productId, inputAmount: amount, amountTransfer: amount, ...gift }] };
  },

  getTransactionDetail({ transId, type }, context) {
    // The page for the result of a bank service sends the request unsigned and without a type
    if (type !== undefined) context.checkSignature(transId);
    return makeDetailAnswer(findRequestedTransaction(context, transId), context);
  },

  getTransDetail4OnlyNotiSticky({ transId }, context) {
    context.checkSignature(transId);
    return makeDetailAnswer(findRequestedTransaction(context, transId), context);
  },

  /** Returns the details of a transaction that failed. */
  getTransDetailWithoutTrans({ searchKey }, context) {
    context.checkSignature(searchKey);
    return makeDetailAnswer(findTransaction(context, searchKey), context);
  },

  getHistoryOverDraft: ({ transId }, context) => ({ ...makeDetailItems(findTransaction(context, transId), context.say) }),

  savViewRedeemHistory: ({ closeTransId }, context) => ({
    ...makeDetailItems(findTransaction(context, closeTransId), context.say),
  }),

  giveThanks4Gift({ giftId, transId }, context) {
    // For lucky money the header names no transaction
    const transaction = giftId === "1" ? findTransaction(context, transId) : findRequestedTransaction(context, transId);
    if (!transaction.gift) throw notFound(context);
    if (transaction.isThanked)
      throw new Refusal("ZLV-0002", context.say("Quý khách đã cảm ơn rồi.", "You have given your thanks already."));
    transaction.isThanked = true;
    return {};
  },
};

function findTransaction(context: RequestContext, transId: string): HistoryTransaction {
  const transaction = historyOf(context.store).find((past) => past.transId === transId);
  if (!transaction) throw notFound(context);
  return transaction;
}

/** Finds a transaction in the history. Refuses the request if there is none, or if its header names another transaction or product. */
export function findRequestedTransaction(context: RequestContext, transId: string): HistoryTransaction {
  const transaction = findTransaction(context, transId);
  const { header } = context;
  checkFields(context, { transId: header.transId === transId, productCode: header.productCode === transaction.productCode });
  return transaction;
}

function makeDetailAnswer(transaction: HistoryTransaction, context: RequestContext) {
  checkFields(context, { productId: context.header.productId === transaction.productId });
  return { transAttribute: makeDetailItems(transaction, context.say) };
}

const notFound = ({ say }: RequestContext) =>
  new Refusal("ZLV-0003", say("Không tìm thấy giao dịch.", "There is no such transaction."));

/** Returns the details of a transaction, as items that the app shows. */
function makeDetailItems(
  { transId, time, amount, title, otherParty, content, isFailed, makeExtraItems }: HistoryTransaction,
  say: Say,
): Item[] {
  const shown = `${amount.toLocaleString("en-US")} ${say("đ", "d")}`;
  return [
    { areaType: 1, displayValue: say("Chi tiết giao dịch", "Transaction details") },
    { areaType: "2", type: "IM", displayValue: `ic/ic_png/${isFailed ? "ic_fail" : "ic_success"}.svg` },
    { areaType: 2, displayValue: say(...title), dislayStyleMobile: "fs14 grey" },
    { areaType: 2, displayValue: `<b>${shown}</b>` },
    { areaType: 4, type: "CA", displayName: say("Mã giao dịch", "Transaction number"), displayValue: transId },
    { areaType: 4, displayName: say("Thời gian", "Time"), displayValue: timeText(time) },
    { areaType: 4, displayName: say("Đối tác", "Other party"), displayValue: otherParty.name },
    { areaType: 4, displayName: say("Số tài khoản", "Account"), displayValue: otherParty.number },
    { areaType: 4, displayName: say("Phí", "Fee"), displayValue: "" },
    { areaType: 4, type: "DE", displayName: say("Lời nhắn", "Message"), displayValue: content },
    ...(makeExtraItems?.(say) ?? []),
  ];
}

/** Returns a time as the bank sends it, such as "25/12/2026 10:20". */
export const timeText = (time: Date): string => formatDate(time, "dd/MM/yyyy HH:mm");

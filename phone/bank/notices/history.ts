import { formatDate } from "../../../src/core/dates.ts";
import type { PastTransaction } from "../../../src/notices/detail/functions.ts";
import type { Item } from "../../../src/notices/detail/items.ts";
import { checkFields } from "../checks.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { perCustomer, type Store } from "../store.ts";

type Say = Desk["say"];

/** A text in Vietnamese and in English. */
export type Words = readonly [vi: string, en: string];

/** A past transaction in the customer's history. */
export interface Deal {
  transId: string;
  productCode: string;
  productId: string;
  productCategoryCode: string;
  at: Date;
  amount: number;
  /** The title that the app shows above the amount. */
  title: Words;
  /** The person or company that the money went to or came from. */
  other: { name: string; number: string };
  content: string;
  isFailed?: boolean;
  /** Returns the rows that only this kind of transaction has. */
  more?: (say: Say) => Item[];
  /** For a gift: its sender and what they have chosen. */
  gift?: PastTransaction;
  isThanked?: boolean;
}

const dealsOf = perCustomer<Deal[]>(() => []);

/** Adds a past transaction to the customer's history. */
export function addToHistory(store: Store, deal: Deal): Deal {
  dealsOf(store).push(deal);
  return deal;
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
  getTransactionHistory({ transId }, desk) {
    desk.checkSignature();
    const { productCategoryCode, productId, amount, gift } = findDealOfHeader(desk, transId);
    return { transactionHistories: [{ productCategoryCode, productId, inputAmount: amount, amountTransfer: amount, ...gift }] };
  },

  getTransactionDetail({ transId, type }, desk) {
    // The result page of a bank service asks without a type, and unsigned
    if (type !== undefined) desk.checkSignature(transId);
    return detailOf(findDealOfHeader(desk, transId), desk);
  },

  getTransDetail4OnlyNotiSticky({ transId }, desk) {
    desk.checkSignature(transId);
    return detailOf(findDealOfHeader(desk, transId), desk);
  },

  /** Returns the details of a transaction that failed, named by the search key. */
  getTransDetailWithoutTrans({ searchKey }, desk) {
    desk.checkSignature(searchKey);
    return detailOf(findDeal(desk, searchKey), desk);
  },

  getHistoryOverDraft: ({ transId }, desk) => ({ ...detailRowsOf(findDeal(desk, transId), desk.say) }),

  savViewRedeemHistory: ({ closeTransId }, desk) => ({ ...detailRowsOf(findDeal(desk, closeTransId), desk.say) }),

  giveThanks4Gift({ giftId, transId }, desk) {
    // Lucky money is named by its number alone
    const deal = giftId === "1" ? findDeal(desk, transId) : findDealOfHeader(desk, transId);
    if (!deal.gift) throw notFound(desk);
    if (deal.isThanked)
      throw new Refusal("ZLV-0002", desk.say("Quý khách đã cảm ơn rồi.", "You have given your thanks already."));
    deal.isThanked = true;
    return {};
  },
};

function findDeal(desk: Desk, transId: string): Deal {
  const deal = dealsOf(desk.store).find((one) => one.transId === transId);
  if (!deal) throw notFound(desk);
  return deal;
}

/** Finds a past transaction. Refuses the request if there is none, or if its header names another transaction or product. */
export function findDealOfHeader(desk: Desk, transId: string): Deal {
  const deal = findDeal(desk, transId);
  const { header } = desk;
  checkFields(desk, { transId: header.transId === transId, productCode: header.productCode === deal.productCode });
  return deal;
}

function detailOf(deal: Deal, desk: Desk) {
  checkFields(desk, { productId: desk.header.productId === deal.productId });
  return { transAttribute: detailRowsOf(deal, desk.say) };
}

const notFound = ({ say }: Desk) => new Refusal("ZLV-0003", say("Không tìm thấy giao dịch.", "There is no such transaction."));

/** Returns the rows with a transaction's details, as the app shows them. */
function detailRowsOf({ transId, at, amount, title, other, content, isFailed, more }: Deal, say: Say): Item[] {
  const shown = `${amount.toLocaleString("en-US")} ${say("đ", "d")}`;
  return [
    { areaType: 1, displayValue: say("Chi tiết giao dịch", "Transaction details") },
    { areaType: "2", type: "IM", displayValue: `ic/ic_png/${isFailed ? "ic_fail" : "ic_success"}.svg` },
    { areaType: 2, displayValue: say(...title), dislayStyleMobile: "fs14 grey" },
    { areaType: 2, displayValue: `<b>${shown}</b>` },
    { areaType: 4, type: "CA", displayName: say("Mã giao dịch", "Transaction number"), displayValue: transId },
    { areaType: 4, displayName: say("Thời gian", "Time"), displayValue: timeOf(at) },
    { areaType: 4, displayName: say("Đối tác", "Other party"), displayValue: other.name },
    { areaType: 4, displayName: say("Số tài khoản", "Account"), displayValue: other.number },
    { areaType: 4, displayName: say("Phí", "Fee"), displayValue: "" },
    { areaType: 4, type: "DE", displayName: say("Lời nhắn", "Message"), displayValue: content },
    ...(more?.(say) ?? []),
  ];
}

/** Returns a time as the bank writes it. */
export const timeOf = (at: Date): string => formatDate(at, "dd/MM/yyyy HH:mm");

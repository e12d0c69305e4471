import { formatDate } from "../../../src/core/dates.ts";
import type { PastTransaction } from "../../../src/notices/detail/functions.ts";
import type { Item } from "../../../src/notices/detail/items.ts";
import { checkAgreed } from "../agreed.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { part, type Store } from "../store.ts";

type Say = Desk["say"];

/** In Vietnamese and in English. */
export type Words = readonly [vi: string, en: string];

/** A transaction that is over. */
export interface Deal {
  transId: string;
  productCode: string;
  productId: string;
  productCategoryCode: string;
  at: Date;
  amount: number;
  /** What the app shows above the amount, in both languages. */
  title: Words;
  /** Who the money went to or came from. */
  other: { name: string; number: string };
  content: string;
  isFailed?: boolean;
  /** Rows that only this kind of transaction has. */
  more?: (say: Say) => Item[];
  /** What a gift's sender has chosen. */
  gift?: PastTransaction;
  isThanked?: boolean;
}

const dealsOf = part<Deal[]>(() => []);

/** Keeps a transaction for the customer to look up. */
export function keep(store: Store, deal: Deal): Deal {
  dealsOf(store).push(deal);
  return deal;
}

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
    const { productCategoryCode, productId, amount, gift } = findNamed(desk, transId);
    return { transactionHistories: [{ productCategoryCode, productId, inputAmount: amount, amountTransfer: amount, ...gift }] };
  },

  getTransactionDetail({ transId, type }, desk) {
    // The page of a bank service's result asks without a type, and unsigned
    if (type !== undefined) desk.checkSignature(transId);
    return detailOf(findNamed(desk, transId), desk);
  },

  getTransDetail4OnlyNotiSticky({ transId }, desk) {
    desk.checkSignature(transId);
    return detailOf(findNamed(desk, transId), desk);
  },

  /** The search key names what was tried. */
  getTransDetailWithoutTrans({ searchKey }, desk) {
    desk.checkSignature(searchKey);
    return detailOf(find(desk, searchKey), desk);
  },

  getHistoryOverDraft: ({ transId }, desk) => ({ ...describe(find(desk, transId), desk.say) }),

  savViewRedeemHistory: ({ closeTransId }, desk) => ({ ...describe(find(desk, closeTransId), desk.say) }),

  giveThanks4Gift({ giftId, transId }, desk) {
    // Lucky money is known by its number alone
    const deal = giftId === "1" ? find(desk, transId) : findNamed(desk, transId);
    if (!deal.gift) throw notFound(desk);
    if (deal.isThanked)
      throw new Refusal("ZLV-0002", desk.say("Quý khách đã cảm ơn rồi.", "You have given your thanks already."));
    deal.isThanked = true;
    return {};
  },
};

function find(desk: Desk, transId: string): Deal {
  const deal = dealsOf(desk.store).find((one) => one.transId === transId);
  if (!deal) throw notFound(desk);
  return deal;
}

/** The header names the transaction, too, and what it was for. */
export function findNamed(desk: Desk, transId: string): Deal {
  const deal = find(desk, transId);
  const { header } = desk;
  checkAgreed(desk, { transId: header.transId === transId, productCode: header.productCode === deal.productCode });
  return deal;
}

function detailOf(deal: Deal, desk: Desk) {
  checkAgreed(desk, { productId: desk.header.productId === deal.productId });
  return { transAttribute: describe(deal, desk.say) };
}

const notFound = ({ say }: Desk) => new Refusal("ZLV-0003", say("Không tìm thấy giao dịch.", "There is no such transaction."));

/** The rows from which the app draws the transaction. */
function describe({ transId, at, amount, title, other, content, isFailed, more }: Deal, say: Say): Item[] {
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

export const timeOf = (at: Date): string => formatDate(at, "dd/MM/yyyy HH:mm");

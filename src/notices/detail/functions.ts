import type { Many } from "../../core/values.ts";
import type { Item } from "./items.ts";

/** A transaction as the history keeps it. Of a gift, its sender has written part of it. */
export interface PastTransaction {
  productCategoryCode?: string;
  productId?: string | number;

  // Of a gift
  fromCustomerName?: string;
  /** The sender's phone number. */
  userDo?: string;
  inputAmount?: string | number;
  amountTransfer?: string | number;
  fromMessage?: string;
  /** Address of the card's picture. */
  transInfo?: string;
  transAttributes?: Many<{ attKey?: string; attValue?: string }>;
  /** Who has sent their thanks, and their number. */
  toAccountFullname?: string;
  toUserName?: string;
}

interface Described {
  transAttribute?: Many<Item>;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getTransactionHistory: {
      ask: { transId: string; userName: string | number; type?: string };
      answer: { transactionHistories?: Many<PastTransaction> };
    };
    getTransactionDetail: { ask: { transId: string; type?: string; accountNo?: string }; answer: Described };
    /** A loan against several deposits. */
    getTransDetail4OnlyNotiSticky: { ask: { transId: string }; answer: Described };
    /** What has failed before the wallet made a transaction of it. */
    getTransDetailWithoutTrans: { ask: { searchKey: string; userName: string | number }; answer: Described };
    giveThanks4Gift: { ask: { giftId: string; transId: string }; answer: object };
  }
}

import type { OneOrMany } from "../../core/values.ts";
import type { Item } from "./items.ts";

/** A transaction in the bank's history. If it is a gift, its sender has written some of the texts. */
export interface PastTransaction {
  productCategoryCode?: string;
  productId?: string | number;

  // For gifts only
  fromCustomerName?: string;
  /** The sender's phone number. */
  userDo?: string;
  inputAmount?: string | number;
  amountTransfer?: string | number;
  fromMessage?: string;
  /** The address of the card's picture. */
  transInfo?: string;
  transAttributes?: OneOrMany<{ attKey?: string; attValue?: string }>;
  /** Name and phone number of the customer who has sent thanks for the gift. */
  toAccountFullname?: string;
  toUserName?: string;
}

/** The details of a transaction, as items that a page shows. */
interface Described {
  transAttribute?: OneOrMany<Item>;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getTransactionHistory: {
      request: { transId: string; userName: string | number; type?: string };
      answer: { transactionHistories?: OneOrMany<PastTransaction> };
    };
    getTransactionDetail: { request: { transId: string; type?: string; accountNo?: string }; answer: Described };
    /** Returns the details of a loan that several deposits secure. */
    getTransDetail4OnlyNotiSticky: { request: { transId: string }; answer: Described };
    /** Returns the details of an operation that failed before the wallet made a transaction of it. */
    getTransDetailWithoutTrans: { request: { searchKey: string; userName: string | number }; answer: Described };
    giveThanks4Gift: { request: { giftId: string; transId: string }; answer: object };
  }
}

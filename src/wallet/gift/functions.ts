import type { OneOrMany } from "../../core/values.ts";
import type { FeeLine } from "../../funds/functions.ts";

/** A type of gift, such as for the New Year, with its cards and ready-made wishes. */
export interface GiftType {
  code?: string;
  name?: string;
  /** By `type`: "MS" is a wish, "IM" a picture. A picture with the `area` "2" is a greeting card. */
  attributes?: OneOrMany<{ type?: string; area?: string; value?: string }>;
}

/** An amount that the bank suggests, as `name`, and the address of its picture, as `value`. */
export interface GiftAmount {
  name?: string;
  value?: string;
}

/** A background picture. By `orderNo` it lies behind all pages (1) or behind the list of recipients (2). */
export interface GiftBackground {
  orderNo?: string | number;
  value?: string;
}

type GiftSource = { categoryCode: string; sourceType: string; sourceId: string };

/** The transfer to one recipient as the bank quotes it. It goes back to the bank unchanged. */
export interface GiftTransfer {
  mobilePhone?: string;
  /** With "0" or "ZLV-4028" the recipient gets the gift. */
  detailCode?: string;
  detailDesc?: string;
  customerName?: string;
  amount?: string | number;
}

/** The outcome of the transfer to one recipient. */
export interface GiftTransferResult {
  /** "0" when the gift was sent, even if the recipient has yet to open a wallet for it. Empty when the bank doesn't know yet. */
  resultCode?: string;
  resultDesc?: string;
  accountTransDetail?: { inputValue?: string; amount?: string | number; accountName?: string };
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getGiftCategoryList: {
      request: { header: { categoryCode: string }; categoryCode: string };
      answer: {
        giftCategoryList?: OneOrMany<GiftType>;
        giftValues?: OneOrMany<GiftAmount>;
        backgroundImages?: OneOrMany<GiftBackground>;
      };
    };
    /** Answers for each phone number whether it can get a gift. */
    validateCreditAccount: {
      request: { creditTransDetails: { mobilePhone: string }[] };
      answer: { creditTransDetails?: OneOrMany<Pick<GiftTransfer, "mobilePhone" | "detailCode" | "detailDesc">> };
    };
    /** Answers what the gift costs and who can get it. */
    getTransferListInfo2: {
      request: {
        header: GiftSource;
        amount: string;
        message: string;
        creditNumbers: { amount: string; message: string; creditNumber: string }[];
      };
      answer: {
        totalAmount?: string | number;
        promocies?: OneOrMany<FeeLine>;
        creditTransDetails?: OneOrMany<GiftTransfer>;
        message?: string;
      };
    };
    initTransferListEwallet: {
      request: {
        header: GiftSource & { providerCode: ""; sourceValue: string };
        creditTransDetails: GiftTransfer[];
        promocies: FeeLine[];
        debitAccountNo: string;
        debitAmount: string;
        message: string;
        /** The address of the card's picture. */
        icon?: string;
        toMessage: "";
      };
      answer: { transId?: string; otpStatus?: string | number; hiddenTransId?: string; challengeCode?: string };
    };
    transferListEwallet: {
      request: { header: GiftSource & { providerCode: ""; sourceValue: string; transId: string }; otp: string | null };
      answer: { accountTransResults?: OneOrMany<GiftTransferResult> };
    };
  }
}

import type { Many } from "../../core/values.ts";
import type { FeeLine } from "../../funds/functions.ts";

/** A kind of gift, with its cards and ready-made wishes. */
export interface GiftType {
  code?: string;
  name?: string;
  /** "MS" is a wish. "IM" is a picture; in area "2" it is a card. */
  attributes?: Many<{ type?: string; area?: string; value?: string }>;
}

/** An amount to give, and its picture. */
export interface GiftAmount {
  name?: string;
  value?: string;
}

/** A picture behind the pages (1), or in the lower part of the first one (2). */
export interface GiftBackground {
  orderNo?: string | number;
  value?: string;
}

type GiftSource = { categoryCode: string; sourceType: string; sourceId: string };

/** What the bank says of one recipient. It is sent back as it came. */
export interface Credit {
  mobilePhone?: string;
  /** "0" and "ZLV-4028" get the gift. */
  detailCode?: string;
  detailDesc?: string;
  customerName?: string;
  amount?: string | number;
}

export interface CreditResult {
  /** "0": they have it. */
  resultCode?: string;
  resultDesc?: string;
  accountTransDetail?: { inputValue?: string; amount?: string | number; accountName?: string };
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getGiftCategoryList: {
      ask: { header: { categoryCode: string }; categoryCode: string };
      answer: {
        giftCategoryList?: Many<GiftType>;
        giftValues?: Many<GiftAmount>;
        backgroundImages?: Many<GiftBackground>;
      };
    };
    /** Says of each number whether it can be given anything. */
    validateCreditAccount: {
      ask: { creditTransDetails: { mobilePhone: string }[] };
      answer: { creditTransDetails?: Many<Pick<Credit, "mobilePhone" | "detailCode" | "detailDesc">> };
    };
    /** What the gift costs, and who gets it. */
    getTransferListInfo2: {
      ask: {
        header: GiftSource;
        amount: string;
        message: string;
        creditNumbers: { amount: string; message: string; creditNumber: string }[];
      };
      answer: { totalAmount?: string | number; promocies?: Many<FeeLine>; creditTransDetails?: Many<Credit>; message?: string };
    };
    initTransferListEwallet: {
      ask: {
        header: GiftSource & { providerCode: ""; sourceValue: string };
        creditTransDetails: Credit[];
        promocies: FeeLine[];
        debitAccountNo: string;
        debitAmount: string;
        message: string;
        /** The card's address. */
        icon?: string;
        toMessage: "";
      };
      answer: { transId?: string; otpStatus?: string | number; hiddenTransId?: string; challengeCode?: string };
    };
    transferListEwallet: {
      ask: { header: GiftSource & { providerCode: ""; sourceValue: string; transId: string }; otp: string | null };
      answer: { accountTransResults?: Many<CreditResult> };
    };
  }
}

import type { OneOrMany } from "../core/values.ts";

/** A wallet, account or card that the customer can pay from. */
export interface Source {
  sourceId?: string;
  /** "COREPN" is the wallet, a type that contains "CORECARD" a card, any other a bank account. */
  sourceType?: string;
  sourceObjectNumber?: string;
  /** Its name and, after "|", the number to show. */
  sourceDisplayName?: string;
  /** The kind of account, in words. */
  sourceObjectName?: string;
  icon?: string;
  sourceDefault?: string;
  primarySource?: string;
  msgMaxLength?: string | number;
  paymentType?: string;
  isOvdAccount?: string;
  branchCode?: string;
}

export interface Balance {
  availableBalance?: string | number;
  blockedAmount?: string | number;
  currentBalance?: string | number;
  ccy?: string;
  minBalance?: string | number;
}

/** An account of the customer's wallet. */
export interface CustomerAccount {
  accountNo?: string;
  accountStatus?: string;
  accountClass?: string;
  primaryAccount?: string;
  availableBalance?: string | number;
}

/** A fee or a promotion, as the bank sends it. */
export interface FeeLine {
  promocyName?: string;
  promocyValue?: string | number;
  /** "F" is a fee, anything else a promotion. */
  promocyType?: string;
  /** The rate by which it is calculated; empty or 0 when there is none. */
  promocyFormula?: string | number;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    getListSourceAccountLink: {
      request: { header: { categoryCode: string; providerCode?: string; productCode?: string } };
      answer: { sourceAccountList?: OneOrMany<Source> };
    };
    getBalanceAmount: {
      request: { header: { sourceType: string; sourceId?: string }; sourceObjectNumber: string };
      answer: Balance;
    };
    getCustomerAccount: {
      request: {
        header: { categoryCode: string; productCode: string; sourceType: string; providerCode: string };
        customerNo: unknown;
      };
      answer: { customerAccount?: OneOrMany<{ account?: CustomerAccount }> };
    };
    /** Fee and promotions of a payment, and whether it takes an OTP. */
    getPromocy: {
      request: {
        amount: number | string;
        extType?: "P";
        extValue?: string;
        quantity?: 1;
        header: { categoryCode: string; sourceType: string; sourceId: string; providerCode?: string };
      };
      answer: {
        promocy?: OneOrMany<FeeLine>;
        otpStatus?: string | number;
        totalAmount?: string | number;
        productCode?: string;
        description?: string;
      };
    };
  }
}

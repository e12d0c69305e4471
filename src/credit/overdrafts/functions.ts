import { type Many, toArrayObject } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { InitiationAnswer } from "../transactions.ts";

type Amount = string | number;

/** An overdraft. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Overdraft {
  ovdAccountNo?: string;
  ovdOwner?: string;
  ovdLimit?: Amount;
  /** The amount drawn and not yet paid back. It may come with a minus sign. */
  ovdUtilisation?: Amount;
  /** The amount that can still be drawn. */
  ovdAvailable?: Amount;
  ovdInterest?: Amount;
  ovdStartDate?: string;
  ovdEndDate?: string;
  /** The deposits that secure it. */
  listSavingAccount?: Many<Deposit>;
}

export interface OverdraftList {
  listOverDraft?: Many<Overdraft>;
  ovdTotalUtilisation?: Amount;
  /** The bank's current booking date, dd/MM/yyyy. At the end of a day it is already the next one. */
  coreWorkingDate?: string;
}

export type OverdraftProduct = "CREATE_OVER_DRAFT" | "PAY_OVER_DRAFT" | "WITHDRAWAL_OVD" | "EXTENDS_OVER_DRAFT";

/** An overdraft after a repayment or a drawing. */
export interface ChangedOverdraft extends Overdraft {
  /** The date of the repayment. */
  ovdDateCurrent?: string;
  /** The amount owed now. */
  ovdLimitCurrent?: Amount;
  /** The balance that is left on the account that paid. */
  ewalletAmountAfter?: Amount;
  /** The amount drawn. */
  ovdTransfer?: Amount;
  /** The amount that will be owed on the overdraft's last day. */
  ovdPayAmount?: Amount;
}

// The bank also expects values that the screen holds at the time of a request. The functions named held… gather them

/** The values that the bank expects with a request for the list of overdrafts, by service. */
export const HELD_AT_FIRST: Record<OverdraftProduct, (title: string) => object> = {
  CREATE_OVER_DRAFT: (title) => ({ title }),
  PAY_OVER_DRAFT: (title) => ({ title, checkDoubleClick: false }),
  WITHDRAWAL_OVD: (title) => ({ title, checkDoubleClick: false }),
  EXTENDS_OVER_DRAFT: () => ({}),
};

/** Returns the list of overdrafts as the bank expects it in later requests. */
export const heldList = ({ listOverDraft, ovdTotalUtilisation }: OverdraftList) => ({
  listLoan: toArrayObject(listOverDraft),
  totalLoanAmount: ovdTotalUtilisation,
});

/** Returns the shown overdraft as the bank expects it in requests from its page. */
export const heldOverdraft = ({ ovdOwner, ovdAccountNo, listSavingAccount }: Overdraft) => ({
  ovdOwner,
  ovdAccountNo,
  listSavingAccount: toArrayObject(listSavingAccount),
});

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListOverDraft: {
      request: {
        header: { categoryCode: string; productCode: OverdraftProduct };
        categoryCode: string;
        productCode: OverdraftProduct;
      };
      answer: OverdraftList;
    };
    initTransferOverdraftAccount: {
      request: {
        header: { categoryCode: string; productCode: "PAY_OVER_DRAFT"; sourceType: string; sourceId: string };
        /** The number of the account that pays, also if it isn't a wallet account. */
        accountEwallet: string;
        accountNo: string;
        ovdAmount: string;
      };
      answer: InitiationAnswer;
    };
    confirmTransferOverdraftAccount: {
      request: {
        header: { categoryCode: string; productCode: "PAY_OVER_DRAFT"; sourceType: string; sourceId: string; transId: string };
        otp: string | null;
      };
      answer: ChangedOverdraft;
    };
    initReceiveOverdraftAccount: {
      request: {
        header: { categoryCode: string; productCode: "WITHDRAWAL_OVD"; sourceType: "" };
        accountEwallet: string;
        accountNo: string;
        ovdAmount: string;
      };
      answer: InitiationAnswer;
    };
    confirmReceiveOverdraftAccount: {
      request: {
        header: { categoryCode: string; productCode: "WITHDRAWAL_OVD"; sourceType: ""; transId: string };
        otp: string | null;
      };
      answer: ChangedOverdraft;
    };
  }
}

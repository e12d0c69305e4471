import { type Many, toArrayObject } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { Opened } from "../transactions.ts";

type Amount = string | number;

/** An overdraft. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Overdraft {
  ovdAccountNo?: string;
  ovdOwner?: string;
  ovdLimit?: Amount;
  /** Drawn and not paid back. It may come with a minus sign. */
  ovdUtilisation?: Amount;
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
  /** The day on which the bank books, dd/MM/yyyy. */
  coreWorkingDate?: string;
}

export type OverdraftProduct = "CREATE_OVER_DRAFT" | "PAY_OVER_DRAFT" | "WITHDRAWAL_OVD" | "EXTENDS_OVER_DRAFT";

/** An overdraft after something has been paid back or drawn. */
export interface ChangedOverdraft extends Overdraft {
  /** The day of a repayment. */
  ovdDateCurrent?: string;
  /** What is owed now. */
  ovdLimitCurrent?: Amount;
  /** What the account holds that was paid from. */
  ewalletAmountAfter?: Amount;
  /** What was drawn. */
  ovdTransfer?: Amount;
  /** What will be owed on the overdraft's last day. */
  ovdPayAmount?: Amount;
}

// What a screen holds as it asks. The bank is sent that along with the question

/** As each service asks for the overdrafts. */
export const HELD_AT_FIRST: Record<OverdraftProduct, (title: string) => object> = {
  CREATE_OVER_DRAFT: (title) => ({ title }),
  PAY_OVER_DRAFT: (title) => ({ title, checkDoubleClick: false }),
  WITHDRAWAL_OVD: (title) => ({ title, checkDoubleClick: false }),
  EXTENDS_OVER_DRAFT: () => ({}),
};

/** The list on which an overdraft was chosen. */
export const heldList = ({ listOverDraft, ovdTotalUtilisation }: OverdraftList) => ({
  listLoan: toArrayObject(listOverDraft),
  totalLoanAmount: ovdTotalUtilisation,
});

/** An overdraft as its page shows it. */
export const heldOverdraft = ({ ovdOwner, ovdAccountNo, listSavingAccount }: Overdraft) => ({
  ovdOwner,
  ovdAccountNo,
  listSavingAccount: toArrayObject(listSavingAccount),
});

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListOverDraft: {
      ask: {
        header: { categoryCode: string; productCode: OverdraftProduct };
        categoryCode: string;
        productCode: OverdraftProduct;
      };
      answer: OverdraftList;
    };
    initTransferOverdraftAccount: {
      ask: {
        header: { categoryCode: string; productCode: "PAY_OVER_DRAFT"; sourceType: string; sourceId: string };
        /** The account that is paid from, whatever its kind. */
        accountEwallet: string;
        accountNo: string;
        ovdAmount: string;
      };
      answer: Opened;
    };
    confirmTransferOverdraftAccount: {
      ask: {
        header: { categoryCode: string; productCode: "PAY_OVER_DRAFT"; sourceType: string; sourceId: string; transId: string };
        otp: string | null;
      };
      answer: ChangedOverdraft;
    };
    initReceiveOverdraftAccount: {
      ask: {
        header: { categoryCode: string; productCode: "WITHDRAWAL_OVD"; sourceType: "" };
        accountEwallet: string;
        accountNo: string;
        ovdAmount: string;
      };
      answer: Opened;
    };
    confirmReceiveOverdraftAccount: {
      ask: {
        header: { categoryCode: string; productCode: "WITHDRAWAL_OVD"; sourceType: ""; transId: string };
        otp: string | null;
      };
      answer: ChangedOverdraft;
    };
  }
}

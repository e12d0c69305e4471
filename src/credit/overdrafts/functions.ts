import { type OneOrMany, toArray } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { OpenedTransaction } from "../transactions.ts";

type Amount = string | number;

/** An overdraft. Dates come as dd/MM/yyyy, rates in percent a year. */
export interface Overdraft {
  ovdAccountNo?: string;
  ovdOwner?: string;
  ovdLimit?: Amount;
  /** The amount drawn and not yet repaid. It may come with a minus sign. */
  ovdUtilisation?: Amount;
  /** The amount that can still be drawn. */
  ovdAvailable?: Amount;
  ovdInterest?: Amount;
  ovdStartDate?: string;
  ovdEndDate?: string;
  /** The deposits that secure it. */
  listSavingAccount?: OneOrMany<Deposit>;
}

export interface OverdraftList {
  listOverDraft?: OneOrMany<Overdraft>;
  ovdTotalUtilisation?: Amount;
  /** The bank's current booking date, dd/MM/yyyy. Late in the day, it is already the next booking date. */
  coreWorkingDate?: string;
}

/** The product codes of the services that show or open an overdraft, repay it, draw money from it, and raise its limit. */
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

/** Functions that return what the bank expects in the request for a list of overdrafts, by the service's product code. */
export const SCREEN_FIELDS: Record<OverdraftProduct, (title: string) => object> = {
  CREATE_OVER_DRAFT: (title) => ({ title }),
  PAY_OVER_DRAFT: (title) => ({ title, checkDoubleClick: false }),
  WITHDRAWAL_OVD: (title) => ({ title, checkDoubleClick: false }),
  EXTENDS_OVER_DRAFT: () => ({}),
};

/** Returns request fields that send the list of overdrafts back to the bank, which expects them in requests from later pages. */
export const makeListScreenFields = ({ listOverDraft, ovdTotalUtilisation }: OverdraftList) => ({
  listLoan: toArray(listOverDraft),
  totalLoanAmount: ovdTotalUtilisation,
});

/** Returns request fields that send an overdraft back to the bank, which expects them in requests from that overdraft's page. */
export const makeOverdraftScreenFields = ({ ovdOwner, ovdAccountNo, listSavingAccount }: Overdraft) => ({
  ovdOwner,
  ovdAccountNo,
  listSavingAccount: toArray(listSavingAccount),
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
        /** The number of the account that pays, even if it isn't a wallet account. */
        accountEwallet: string;
        accountNo: string;
        ovdAmount: string;
      };
      answer: OpenedTransaction;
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
      answer: OpenedTransaction;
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

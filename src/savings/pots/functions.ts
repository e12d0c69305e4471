import type { OneOrMany } from "../../core/values.ts";
import type { Deposit, DepositList } from "../../customer/deposits.ts";
import type { OpenedTransaction } from "../functions.ts";

type Amount = string | number;

/** Money that has come into a savings pot. */
export interface Movement {
  transferDate?: string;
  /** "MTK" the opening, "GGV" money added in the app, "GGQ" money added at a branch, "TL" interest. */
  transType?: string;
  amount?: Amount;
  /** Percent a year on that amount. */
  rate?: Amount;
}

/** A customer's savings pots. `refId` is the smallest amount that can be added. */
export type PotList = DepositList & { refId?: Amount };

/** Money that is added to a savings pot. */
export interface TopUpRequest {
  header: { categoryCode: string; sourceType: string; sourceId: string; transId?: string };
  amount: string;
  /** The description of the rate, as the bank sent it. */
  description?: string;
  /** The pot as the bank sent it. */
  savCoreAccount: Deposit;
  transAccountNo: string;
  transBranchCode: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    savQuerySavingsForTopup: { request: { requestType: "4" }; answer: PotList };
    savViewSavingsForTopup: {
      request: {
        header: { categoryCode: string };
        coreAccountNo: string;
        channel: string;
        cifNo: string;
        customerNo: string;
        requestType: "4";
      };
      answer: { coreAccounts?: OneOrMany<Deposit> };
    };
    savInitTopupSavingsPart: { request: TopUpRequest; answer: OpenedTransaction };
    savTopupSavingsPart: { request: TopUpRequest & { transId: string; otp: string | null; otpId: string }; answer: object };
    savQuerySavingsPart: {
      request: { header: { categoryCode: string }; requestType: "4"; typeTkgg?: "TRUYVANLICHSU" };
      answer: PotList;
    };
    savQueryTransferPart: {
      request: {
        header: { categoryCode: string };
        fromDate: string;
        toDate: string;
        requestType: "4";
        coreAccountNo: string;
        cifNo: string;
        coreAccount: Deposit;
      };
      answer: { transferSavingsPart?: OneOrMany<Movement> };
    };
    /** The days that the bank suggests for regular transfers. */
    savGetInfoDatePartial: {
      request: { header: { categoryCode: string; branchCode: string; sourceType: string } };
      answer: { dayOfWeek?: string; dayOfMonth?: string | number };
    };
    savUpdateTransferPart: {
      request: {
        header: { categoryCode: string; sourceType: string; sourceId: string };
        amount: number;
        /** "1" registers a plan, "2" changes it, "3" cancels it. */
        updateType: "1" | "2" | "3";
        coreAccount: Deposit;
        transAccountNo: string;
        /** The account number again: the bank reads both spellings. */
        transAcccountNo: string;
        transBranchCode: string;
      };
      answer: { coreAccount?: Deposit };
    };
  }
}

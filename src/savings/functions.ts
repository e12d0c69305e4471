import type { OtpInit } from "../backend/otp.ts";
import type { Many } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";

type Amount = string | number;

/** A term that the bank offers, with its rate. */
export interface Rate {
  /** "CK", "DK", "MK" or "QK", as for a deposit. */
  savingsInterestType?: string;
  /** "Y": what a form opens with. */
  interestDefault?: string;
  /** Two digits. */
  period?: string;
  /** "W" for weeks, anything else for months. */
  unit?: string;
  /** Percent a year. */
  savingsInterest?: Amount;
  /** The product, by which the bank knows method and term. */
  accountClass?: string;
  /** Of the amount that was asked about, with its interest. */
  interestExpectAmount?: Amount;
}

type OpeningHeader = {
  categoryCode: string;
  productCode?: string;
  branchCode: string;
  sourceType: string;
  sourceId: string;
  sourceValue?: string;
  transId?: string | null;
};

/** A deposit that is to be opened. The bank takes the same record to look at, to open the transaction and to commit it. */
export interface OpeningRequest {
  header: OpeningHeader;
  accountTrans: { amount: string; debitAccountNo: string };
  /** Empty texts where there is nothing to say. */
  coreAccount: Record<string, string | true>;
  flagEmail: "true" | "false";
  email: string;
  inviteCode: string;
}

/** Of money that comes in by itself. */
export type PlanFields = Pick<
  Deposit,
  "isAutoPartialTransfer" | "partialCycle" | "partialCycleUnit" | "partialDate" | "partialAmount"
>;

/** What the bank makes of it: before the opening what it would be, afterwards what it is. */
export interface OpenedDeposit extends PlanFields {
  accountOwner?: string;
  coreAccountNo?: string;
  amountSaving?: Amount;
  amountEwallet?: Amount;
  /** At maturity, with all interest. Only before the opening. */
  amountCoreBank?: Amount;
  /** Paid in advance. */
  amountInterest?: Amount;
  /** Percent a year. */
  amt?: Amount;
  period?: string;
  unitName?: string;
  effectDate?: string;
  expireDate?: string;
  savingsInterestType?: string;
  followType?: string;
  /** The branch that the referrer belongs to, and their name. */
  branchCode?: string;
  refId?: string;
}

/** The answer to each initiation: `otpStatus` says how the customer confirms, 0 or nothing without a code. */
export interface Initiated extends OtpInit {
  otpStatus?: string | number;
  otpId?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    savGetListSavingsInterest: {
      ask: {
        header: Omit<OpeningHeader, "sourceValue" | "transId">;
        accountClass?: string;
        ccy?: string;
        interestType?: string;
        isNewFunction?: boolean;
        /** "RD" for pots. */
        savingsType?: string;
      };
      /** `refId` is the smallest amount. */
      answer: { refId?: Amount; savingsInterest?: Many<Rate> };
    };
    savGetListInterestGuide: {
      ask: {
        header: Omit<OpeningHeader, "sourceValue" | "transId">;
        intputAmount: string;
        ccy?: string;
        savingsType: "N" | "ND" | "RD";
        isNewFunction: boolean;
        branchCode: string;
        interestType: string;
      };
      answer: { savingsInterest?: Many<Rate> };
    };
    savViewSavingsAccount: { ask: OpeningRequest; answer: OpenedDeposit };
    savInitSavingAccount: { ask: OpeningRequest; answer: Initiated };
    savSavingAccount: { ask: OpeningRequest & { otp: string | null; otpId: null }; answer: OpenedDeposit };

    savInitializeRedeemTD: {
      ask: { header: { categoryCode: string; productCode: string; branchCode: string }; coreAccountNo: string };
      answer: Initiated;
    };
    savCompleteRedeem: {
      ask: {
        header: { categoryCode: string; productCode: string; branchCode: string; transId: string };
        otp: string | null;
        otpId: string;
        transId: string;
        coreAccountNo: string;
        /** Empty for the whole deposit. */
        redeemAmount: string;
        redeemPart: boolean;
        channel: string;
      };
      answer: Settled;
    };
  }
}

/** What a settlement has brought. */
export interface Settled {
  savings?: Deposit;
  /** What was settled; of a whole deposit all that was paid out. */
  redeemAmount?: Amount;
  redeemDate?: string;
  /** Interest paid with it, paid before it, and taken back. */
  accruedInterest?: Amount;
  redeemInterestAmount?: Amount;
  totalRegressAmount?: Amount;
  /** What a debt took of it, and what was left for the customer. */
  debtAmount?: Amount;
  remainAmount?: Amount;
}

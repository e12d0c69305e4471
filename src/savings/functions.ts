import type { OtpInit } from "../backend/otp.ts";
import type { Many } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";

type Amount = string | number;

/** A term that the bank offers, with its rate. */
export interface Rate {
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  savingsInterestType?: string;
  /** "Y" if the bank marks this term as a default. Several may be marked. */
  interestDefault?: string;
  /** Two digits, such as "06". */
  period?: string;
  /** "W" for weeks, anything else for months. */
  unit?: string;
  /** Percent a year. */
  savingsInterest?: Amount;
  /** The bank's product code, which stands for the interest method and the term. */
  accountClass?: string;
  /** The amount that was asked about, with its interest. */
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

/** A deposit to be opened. The bank takes the same record for the preview, the initiation and the commit. */
export interface OpeningRequest {
  header: OpeningHeader;
  accountTrans: { amount: string; debitAccountNo: string };
  /** Fields without a value are empty texts. */
  coreAccount: Record<string, string | true>;
  flagEmail: "true" | "false";
  email: string;
  inviteCode: string;
}

/** The plan of regular transfers into a savings pot. */
export type PlanFields = Pick<
  Deposit,
  "isAutoPartialTransfer" | "partialCycle" | "partialCycleUnit" | "partialDate" | "partialAmount"
>;

/** The bank's answer about a new deposit: a preview before the opening, the deposit itself afterwards. */
export interface OpenedDeposit extends PlanFields {
  accountOwner?: string;
  coreAccountNo?: string;
  amountSaving?: Amount;
  amountEwallet?: Amount;
  /** Amount at maturity, with all interest. Only in the preview. */
  amountCoreBank?: Amount;
  /** Interest that is paid in advance. */
  amountInterest?: Amount;
  /** Percent a year. */
  amt?: Amount;
  period?: string;
  unitName?: string;
  effectDate?: string;
  expireDate?: string;
  savingsInterestType?: string;
  followType?: string;
  /** The referrer's branch, and in `refId` their name. */
  branchCode?: string;
  refId?: string;
}

/** The bank's answer to an initiation. `otpStatus` says how the customer confirms: 0 or nothing means without an OTP. */
export interface Initiated extends OtpInit {
  otpStatus?: string | number;
  otpId?: string;
}

declare module "../backend/functions.ts" {
  interface BankFunctions {
    savGetListSavingsInterest: {
      request: {
        header: Omit<OpeningHeader, "sourceValue" | "transId">;
        accountClass?: string;
        ccy?: string;
        interestType?: string;
        isNewFunction?: boolean;
        /** "RD" for savings pots. */
        savingsType?: string;
      };
      /** `refId` is the smallest amount for a new deposit. */
      answer: { refId?: Amount; savingsInterest?: Many<Rate> };
    };
    savGetListInterestGuide: {
      request: {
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
    savViewSavingsAccount: { request: OpeningRequest; answer: OpenedDeposit };
    savInitSavingAccount: { request: OpeningRequest; answer: Initiated };
    savSavingAccount: { request: OpeningRequest & { otp: string | null; otpId: null }; answer: OpenedDeposit };

    savInitializeRedeemTD: {
      request: { header: { categoryCode: string; productCode: string; branchCode: string }; coreAccountNo: string };
      answer: Initiated;
    };
    savCompleteRedeem: {
      request: {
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
      answer: WithdrawalResult;
    };
  }
}

/** The bank's answer to an early withdrawal. */
export interface WithdrawalResult {
  savings?: Deposit;
  /** The withdrawn part; for a whole deposit, all that was paid out. */
  redeemAmount?: Amount;
  redeemDate?: string;
  /** Interest paid with the withdrawal. */
  accruedInterest?: Amount;
  /** Interest paid before the withdrawal. */
  redeemInterestAmount?: Amount;
  /** Interest paid earlier that is taken back. */
  totalRegressAmount?: Amount;
  /** What was kept back for a debt. */
  debtAmount?: Amount;
  /** What was left for the customer after the debt. */
  remainAmount?: Amount;
}

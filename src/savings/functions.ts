import type { OtpStep } from "../backend/otp.ts";
import type { OneOrMany } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";

type Amount = string | number;

/** A term that the bank offers for new deposits, with its interest rate. */
export interface TermOffer {
  /** When the interest is paid: "CK" at the end, "DK" in advance, "MK" monthly, "QK" quarterly. */
  savingsInterestType?: string;
  /** "Y" if the bank marks the term as a default. Several may be marked. */
  interestDefault?: string;
  /** Two digits, such as "06". */
  period?: string;
  /** "W" for weeks, anything else for months. */
  unit?: string;
  /** Percent a year. */
  savingsInterest?: Amount;
  /** The bank's product code, which stands for the term and for when the interest is paid. */
  accountClass?: string;
  /** What the requested amount pays out at maturity, with interest. */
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

/** A deposit to open. The preview, the first request and the commit all take these fields. */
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

/** The bank's answer about a new deposit: first a preview, and after the commit the deposit itself. */
export interface NewDeposit extends PlanFields {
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

/** The bank's answer to the first request of a transaction. If `otpStatus` is 0 or missing, no OTP is needed. */
export interface OpenedTransaction extends OtpStep {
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
      answer: { refId?: Amount; savingsInterest?: OneOrMany<TermOffer> };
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
      answer: { savingsInterest?: OneOrMany<TermOffer> };
    };
    savViewSavingsAccount: { request: OpeningRequest; answer: NewDeposit };
    savInitSavingAccount: { request: OpeningRequest; answer: OpenedTransaction };
    savSavingAccount: { request: OpeningRequest & { otp: string | null; otpId: null }; answer: NewDeposit };

    savInitializeRedeemTD: {
      request: { header: { categoryCode: string; productCode: string; branchCode: string }; coreAccountNo: string };
      answer: OpenedTransaction;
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
  /** The withdrawn part, without interest. For a whole deposit, all that was paid out. */
  redeemAmount?: Amount;
  redeemDate?: string;
  /** Interest paid with the withdrawal. */
  accruedInterest?: Amount;
  /** Interest paid before the withdrawal. */
  redeemInterestAmount?: Amount;
  /** Interest paid earlier that is taken back. */
  totalRegressAmount?: Amount;
  /** The part of the payout that repays a debt. */
  debtAmount?: Amount;
  /** The rest of the payout, which the customer gets. */
  remainAmount?: Amount;
}

import type { Many } from "../../core/values.ts";
import type { Deposit } from "../../funds/deposits.ts";
import type { Line } from "../overdrafts/functions.ts";
import type { Opened } from "../transactions.ts";

type Amount = string | number;

export interface LinePurpose {
  name?: string;
  /** "1": ticked from the start. */
  isCheck?: string;
}

/** A line as the bank would open it. */
export interface PlannedLine extends Line {
  loanPurposes?: Many<LinePurpose>;
}

/** Deposits that would secure a line of about the wished limit. */
export interface Suggestion {
  /** Names the deposits. */
  savingsString?: string;
  ovdLimit?: Amount;
  rate?: Amount;
  endDate?: string;
  savings?: Many<Deposit>;
}

/** A line as it would be raised. */
export interface RaisedLine extends Line {
  ovdLimitExtends?: Amount;
  ovdLimitTotal?: Amount;
}

export type OpeningHeader = { categoryCode: string; productCode: "CREATE_OVER_DRAFT"; sourceType: "" };
/** All requests about one line go by the id of the first. */
export type RaisingHeader = { categoryCode: string; productCode: "EXTENDS_OVER_DRAFT"; sourceType: ""; clientRequestId?: string };

interface NewLine {
  listAccountSaving: Deposit[];
  ovdAccountNo: string;
  loanPurposes: LinePurpose[];
}

interface Raise {
  listAccountSaving: Deposit[];
  ovdAccountNo: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    ovdSuggestion1: {
      ask: { header: OpeningHeader; expectAmount: string; expectEndDate: string };
      answer: { suggestions?: Many<Suggestion> };
    };
    calculateCreateOverDraft: { ask: { header: OpeningHeader; listAccountSaving: Deposit[] }; answer: PlannedLine };
    initCreateOverDraft: { ask: NewLine & { header: OpeningHeader }; answer: Opened };
    confirmCreateOverDraft: {
      ask: NewLine & { header: OpeningHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Line;
    };
    calculateExtendsOverDraft: { ask: Raise & { header: RaisingHeader }; answer: RaisedLine };
    initExtendsOverDraft: { ask: Raise & { header: RaisingHeader }; answer: Opened };
    confirmExtendsOverDraft: {
      ask: Raise & { header: RaisingHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Line;
    };
  }
}

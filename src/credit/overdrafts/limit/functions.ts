import { type Many, toArrayObject } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import type { Opened } from "../../transactions.ts";
import { heldList, type Overdraft, type OverdraftList } from "../functions.ts";

type Amount = string | number;

export interface Purpose {
  name?: string;
  /** "1": ticked from the start. */
  isCheck?: string;
}

/** An overdraft as the bank would open it. */
export interface PlannedOverdraft extends Overdraft {
  loanPurposes?: Many<Purpose>;
}

/** Deposits that would secure an overdraft of about the wished limit. */
export interface Suggestion {
  /** Names the deposits. */
  savingsString?: string;
  ovdLimit?: Amount;
  rate?: Amount;
  endDate?: string;
  savings?: Many<Deposit>;
}

/** An overdraft as it would be raised. */
export interface RaisedOverdraft extends Overdraft {
  ovdLimitExtends?: Amount;
  ovdLimitTotal?: Amount;
}

export type OpeningHeader = { categoryCode: string; productCode: "CREATE_OVER_DRAFT"; sourceType: "" };
/** All requests about one overdraft go by the id of the first. */
export type RaisingHeader = { categoryCode: string; productCode: "EXTENDS_OVER_DRAFT"; sourceType: ""; clientRequestId?: string };

interface NewOverdraft {
  listAccountSaving: Deposit[];
  ovdAccountNo: string;
  loanPurposes: Purpose[];
}

/** Which overdraft is to be raised. Everything that is asked about it says so. */
export interface Raising {
  header: RaisingHeader;
  categoryCode: string;
  productCode: "EXTENDS_OVER_DRAFT";
  requestType: "3";
  ovdAccountNo: string;
  /** What the deposits hold that it is secured by; before they are chosen, what all hold that could be. */
  totalSavingAmount?: Amount;
}

/** By which deposits. */
interface Securing extends Raising {
  listAccountSaving: Deposit[];
}

/** To what, as the customer has agreed. */
interface Raise extends Securing, Omit<RaisedOverdraft, "ovdAccountNo"> {
  termCondition: true;
  checkDoubleClick: true;
}

// What a screen holds as it asks. The bank is sent that along with the question

/** As the deposits are asked for that can secure a new overdraft. */
export const heldAtFirst = (title: string) => ({
  title,
  checkDoubleClick: false,
  accountList: [],
  listAccountSaving: [],
  accountListPN: [],
  accountListIB: [],
  accountListOTHER: [],
});

/** The deposits that are offered. */
export const heldDeposits = ({ coreAccounts, totalAmount }: DepositList) => ({
  accountList: toArrayObject(coreAccounts),
  totalSavingAmount: totalAmount,
});

/** The list of the overdrafts that can be raised. */
export const heldToRaise = (list: OverdraftList) => ({
  ...heldList(list),
  loanOwner: toArrayObject(list.listOverDraft)[0]?.ovdOwner,
});

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    ovdSuggestion1: {
      ask: {
        header: OpeningHeader;
        categoryCode: string;
        productCode: "CREATE_OVER_DRAFT";
        requestType: "2";
        expectAmount: string;
        expectEndDate: string;
        /** The same once more. */
        amountTuVan: string;
        ngayhethanTuvan: string;
      };
      answer: { suggestions?: Many<Suggestion> };
    };
    calculateCreateOverDraft: { ask: { header: OpeningHeader; listAccountSaving: Deposit[] }; answer: PlannedOverdraft };
    initCreateOverDraft: { ask: NewOverdraft & { header: OpeningHeader }; answer: Opened };
    confirmCreateOverDraft: {
      ask: NewOverdraft & { header: OpeningHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Overdraft;
    };
    calculateExtendsOverDraft: { ask: Securing; answer: RaisedOverdraft };
    initExtendsOverDraft: { ask: Raise; answer: Opened };
    confirmExtendsOverDraft: {
      ask: Raise & { header: RaisingHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Overdraft;
    };
  }
}

import { type Many, toArrayObject } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import type { InitiationAnswer } from "../../transactions.ts";
import { heldList, type Overdraft, type OverdraftList } from "../functions.ts";

type Amount = string | number;

/** What an overdraft may be used for. */
export interface Purpose {
  name?: string;
  /** "1" if it is ticked from the start. */
  isCheck?: string;
}

/** The overdraft that the bank would open on the chosen deposits. */
export interface PlannedOverdraft extends Overdraft {
  loanPurposes?: Many<Purpose>;
}

/** A suggestion of the bank's: deposits that can secure an overdraft of about the wanted limit. */
export interface Suggestion {
  /** One text that names all its deposits. */
  savingsString?: string;
  ovdLimit?: Amount;
  rate?: Amount;
  endDate?: string;
  savings?: Many<Deposit>;
}

/** An overdraft with the limit that the bank would raise it to. */
export interface RaisedOverdraft extends Overdraft {
  /** The amount by which the limit would rise. */
  ovdLimitExtends?: Amount;
  /** The limit after that. */
  ovdLimitTotal?: Amount;
}

export type OpeningHeader = { categoryCode: string; productCode: "CREATE_OVER_DRAFT"; sourceType: "" };
/** The header of every request for raising a limit. All have the request id of the list from which the overdraft was chosen. */
export type RaisingHeader = { categoryCode: string; productCode: "EXTENDS_OVER_DRAFT"; sourceType: ""; clientRequestId?: string };

interface NewOverdraftRequest {
  listAccountSaving: Deposit[];
  ovdAccountNo: string;
  loanPurposes: Purpose[];
}

/** The overdraft whose limit is to be raised, as every request about it names it. */
export interface Raising {
  header: RaisingHeader;
  categoryCode: string;
  productCode: "EXTENDS_OVER_DRAFT";
  requestType: "3";
  ovdAccountNo: string;
  /** In the order, the total of the deposits that secure it. In the request for the new limit, the total of all that are offered. */
  totalSavingAmount?: Amount;
}

/** A raise with the deposits that are to secure it. */
interface RaisingOnDeposits extends Raising {
  listAccountSaving: Deposit[];
}

/** A raise as the customer has confirmed it, with its new limit. */
interface RaiseRequest extends RaisingOnDeposits, Omit<RaisedOverdraft, "ovdAccountNo"> {
  termCondition: true;
  checkDoubleClick: true;
}

// The bank also expects values that the screen holds at the time of a request. The functions named held… gather them

/** Returns the values that the bank expects in the first requests for a new overdraft, such as lists that are still empty. */
export const heldAtFirst = (title: string) => ({
  title,
  checkDoubleClick: false,
  accountList: [],
  listAccountSaving: [],
  accountListPN: [],
  accountListIB: [],
  accountListOTHER: [],
});

/** Returns all deposits that the customer can choose from, and their total, as the bank expects them in later requests. */
export const heldDeposits = ({ coreAccounts, totalAmount }: DepositList) => ({
  accountList: toArrayObject(coreAccounts),
  totalSavingAmount: totalAmount,
});

/** Returns the list of overdrafts as the bank expects it in requests for raising a limit. */
export const heldToRaise = (list: OverdraftList) => ({
  ...heldList(list),
  loanOwner: toArrayObject(list.listOverDraft)[0]?.ovdOwner,
});

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    ovdSuggestion1: {
      request: {
        header: OpeningHeader;
        categoryCode: string;
        productCode: "CREATE_OVER_DRAFT";
        requestType: "2";
        expectAmount: string;
        expectEndDate: string;
        /** `expectAmount` and `expectEndDate` once more, under other names. */
        amountTuVan: string;
        ngayhethanTuvan: string;
      };
      answer: { suggestions?: Many<Suggestion> };
    };
    calculateCreateOverDraft: { request: { header: OpeningHeader; listAccountSaving: Deposit[] }; answer: PlannedOverdraft };
    initCreateOverDraft: { request: NewOverdraftRequest & { header: OpeningHeader }; answer: InitiationAnswer };
    confirmCreateOverDraft: {
      request: NewOverdraftRequest & {
        header: OpeningHeader & { transId: string };
        transId: string;
        otp: string | null;
        otpId: string;
      };
      answer: Overdraft;
    };
    calculateExtendsOverDraft: { request: RaisingOnDeposits; answer: RaisedOverdraft };
    initExtendsOverDraft: { request: RaiseRequest; answer: InitiationAnswer };
    confirmExtendsOverDraft: {
      request: RaiseRequest & { header: RaisingHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Overdraft;
    };
  }
}

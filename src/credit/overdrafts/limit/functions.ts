import { type OneOrMany, toArray } from "../../../core/values.ts";
import type { Deposit, DepositList } from "../../../customer/deposits.ts";
import type { OpenedTransaction } from "../../transactions.ts";
import { makeListScreenFields, type Overdraft, type OverdraftList } from "../functions.ts";

type Amount = string | number;

export interface Purpose {
  name?: string;
  /** "1" if it is ticked at first. */
  isCheck?: string;
}

/** The overdraft that the bank offers on the chosen deposits. */
export interface PlannedOverdraft extends Overdraft {
  loanPurposes?: OneOrMany<Purpose>;
}

/** A suggestion of the bank's: deposits that can secure an overdraft of about the wanted limit. */
export interface Suggestion {
  /** One text that names all its deposits. */
  savingsString?: string;
  ovdLimit?: Amount;
  rate?: Amount;
  endDate?: string;
  savings?: OneOrMany<Deposit>;
}

/** An overdraft as it would be with a higher limit. */
export interface RaisedOverdraft extends Overdraft {
  /** The amount by which the limit rises. */
  ovdLimitExtends?: Amount;
  /** The limit after the raise. */
  ovdLimitTotal?: Amount;
}

export type OpeningHeader = { categoryCode: string; productCode: "CREATE_OVER_DRAFT"; sourceType: "" };
/** The header of every request for raising a limit. Its `clientRequestId` is that of the request for the list of overdrafts. */
export type RaisingHeader = { categoryCode: string; productCode: "EXTENDS_OVER_DRAFT"; sourceType: ""; clientRequestId?: string };

interface NewOverdraftRequest {
  listAccountSaving: Deposit[];
  ovdAccountNo: string;
  loanPurposes: Purpose[];
}

/** The fields that every request for raising an overdraft's limit has. */
export interface Raising {
  header: RaisingHeader;
  categoryCode: string;
  productCode: "EXTENDS_OVER_DRAFT";
  requestType: "3";
  ovdAccountNo: string;
  /** The total of the deposits that the customer can choose from. After the confirmation, the total of the chosen deposits. */
  totalSavingAmount?: Amount;
}

interface RaisingOnDeposits extends Raising {
  listAccountSaving: Deposit[];
}

/** The fields about a raise that the customer has confirmed, with the new limit. */
interface RaiseRequest extends RaisingOnDeposits, Omit<RaisedOverdraft, "ovdAccountNo"> {
  termCondition: true;
  checkDoubleClick: true;
}

/** Returns the service's title and empty lists as request fields. The bank expects them when asked for deposits for a new overdraft. */
export const makeNewOverdraftScreenFields = (title: string) => ({
  title,
  checkDoubleClick: false,
  accountList: [],
  listAccountSaving: [],
  accountListPN: [],
  accountListIB: [],
  accountListOTHER: [],
});

/** Returns request fields that send the list of deposits back to the bank, which needs them to suggest deposits or to raise a limit. */
export const makeDepositScreenFields = ({ coreAccounts, totalAmount }: DepositList) => ({
  accountList: toArray(coreAccounts),
  totalSavingAmount: totalAmount,
});

/** Returns request fields that send the list of overdrafts back to the bank, which expects them in requests for raising a limit. */
export const makeRaiseScreenFields = (list: OverdraftList) => ({
  ...makeListScreenFields(list),
  loanOwner: toArray(list.listOverDraft)[0]?.ovdOwner,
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
        /** The same values as `expectAmount` and `expectEndDate`. */
        amountTuVan: string;
        ngayhethanTuvan: string;
      };
      answer: { suggestions?: OneOrMany<Suggestion> };
    };
    calculateCreateOverDraft: { request: { header: OpeningHeader; listAccountSaving: Deposit[] }; answer: PlannedOverdraft };
    initCreateOverDraft: { request: NewOverdraftRequest & { header: OpeningHeader }; answer: OpenedTransaction };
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
    initExtendsOverDraft: { request: RaiseRequest; answer: OpenedTransaction };
    confirmExtendsOverDraft: {
      request: RaiseRequest & { header: RaisingHeader & { transId: string }; transId: string; otp: string | null; otpId: string };
      answer: Overdraft;
    };
  }
}

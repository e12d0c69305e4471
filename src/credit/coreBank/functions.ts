import type { Many } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { Loan } from "../loans/functions.ts";

type Amount = string | number;

/** An overdraft in the bank's own books. */
export interface CoreOverdraft {
  accountNo?: string;
  totalOdAmount?: Amount;
  odInterest?: string;
  startDate?: string;
  expireDate?: string;
  usedAmount?: Amount;
  avaiableAmount?: Amount;
  acyAccruedAmount?: Amount;
}

/** Any loan of the customer in the bank's own books, those from a counter among them. */
export interface CoreLoan extends Loan, Pick<CoreOverdraft, "usedAmount" | "odInterest" | "totalOdAmount"> {
  /** "SL000064" is an overdraft: its amounts and rate stand in the fields of one. */
  lineCode?: string;
  customerName?: string;
  altAccNo?: string;
  financeAmount?: Amount;
  /** Percent a year on what is late: of the principal, of the interest. */
  penalRate?: string;
  penalInt?: string;
  prinLateAmount?: Amount;
  interestLateAmount?: Amount;
  penaltyPrinAmount?: Amount;
  penaltyInterestAmount?: Amount;
  /** The next payment: its day, principal, interest, and both. */
  nextPrinDate?: string;
  nextPrinAmount?: Amount;
  nextMainAmount?: Amount;
  totalNextAmount?: Amount;
  savCoreAccount2?: Many<Deposit>;
}

type CoreQuestion = { categoryCode: string; header: { categoryCode: string }; title: string; cifNo: string };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    cqLoanQueryInfo: { ask: CoreQuestion; answer: { object?: Many<CoreLoan>; totalAmount?: Amount } };
    cqTodQueryInfo: { ask: CoreQuestion; answer: { todAccountQuery?: Many<CoreOverdraft>; totalAmount?: Amount } };
  }
}

import type { OneOrMany } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import type { Loan } from "../loans/functions.ts";

type Amount = string | number;

/** An overdraft as the core banking system has it. */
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

/** A loan as the core banking system has it. Some were opened at a branch, and some are overdrafts. */
export interface CoreLoan extends Loan, Pick<CoreOverdraft, "usedAmount" | "odInterest" | "totalOdAmount"> {
  /** "SL000064" marks an overdraft, whose amounts and rate are in `usedAmount`, `odInterest` and `totalOdAmount`. */
  lineCode?: string;
  customerName?: string;
  altAccNo?: string;
  financeAmount?: Amount;
  /** Penalty rates in percent a year: on late principal, and on late interest. */
  penalRate?: string;
  penalInt?: string;
  prinLateAmount?: Amount;
  interestLateAmount?: Amount;
  penaltyPrinAmount?: Amount;
  penaltyInterestAmount?: Amount;
  /** The next payment: its date, principal, interest and total. */
  nextPrinDate?: string;
  nextPrinAmount?: Amount;
  nextMainAmount?: Amount;
  totalNextAmount?: Amount;
  savCoreAccount2?: OneOrMany<Deposit>;
}

type CoreBankQuery = { categoryCode: string; header: { categoryCode: string }; title: string; cifNo: string };

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    cqLoanQueryInfo: { request: CoreBankQuery; answer: { object?: OneOrMany<CoreLoan>; totalAmount?: Amount } };
    cqTodQueryInfo: { request: CoreBankQuery; answer: { todAccountQuery?: OneOrMany<CoreOverdraft>; totalAmount?: Amount } };
  }
}

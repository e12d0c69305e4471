import * as balances from "./accounts/balances.ts";
import * as statement from "./accounts/statement.ts";
import * as coreLines from "./coreBank/lines.ts";
import * as coreLoans from "./coreBank/loans.ts";
import * as allCredit from "./loans/allCredit.ts";
import * as loans from "./loans/inquiry.ts";
import * as opening from "./loans/open/openLoan.ts";
import * as repayments from "./loans/repay.ts";
import * as drawings from "./overdrafts/draw.ts";
import * as lines from "./overdrafts/inquiry.ts";
import * as lineRepayments from "./overdrafts/repay.ts";

/** What native, markup and remembered calls reach of loans, overdrafts and accounts. */
export const names = {
  QueryAvaiable: { startPage: balances.startPage },
  AccStatement: { startPage: statement.startPage, searchAccountStatement: statement.searchAccountStatement },
  LoanInfo: { startPage: coreLoans.startPage },
  OverDraftInfo: { startPage: coreLines.startPage },
  ListAccountLoanVsOvd: { startPage: allCredit.startPage },
  CreateLoan: { startPage: opening.startPage },
  QueryLoan: { startPage: loans.startPage },
  TranferStatement: { startPage: repayments.startPage, fromNativeLoan: repayments.fromNativeLoan },
  QueryOverDraftObj: { startPage: lines.startPage },
  TranferOverDraft: { startPage: lineRepayments.startPage },
  WithdrawOverDraftObj: { startPage: drawings.startPage },
};

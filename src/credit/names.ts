import * as coreLoans from "./coreBank/loans.ts";
import * as coreOverdrafts from "./coreBank/overdrafts.ts";
import * as allCredit from "./loans/allCredit.ts";
import * as loans from "./loans/inquiry.ts";
import * as opening from "./loans/open/openLoan.ts";
import * as repayments from "./loans/repay.ts";
import * as drawings from "./overdrafts/draw.ts";
import * as overdrafts from "./overdrafts/inquiry.ts";
import * as overdraftRepayments from "./overdrafts/repay.ts";

/** What native, markup and remembered calls reach of loans and overdrafts. */
export const names = {
  LoanInfo: { startPage: coreLoans.startPage },
  OverDraftInfo: { startPage: coreOverdrafts.startPage },
  ListAccountLoanVsOvd: { startPage: allCredit.startPage },
  CreateLoan: { startPage: opening.startPage },
  QueryLoan: { startPage: loans.startPage },
  TranferStatement: { startPage: repayments.startPage, fromNativeLoan: repayments.fromNativeLoan },
  QueryOverDraftObj: { startPage: overdrafts.startPage },
  TranferOverDraft: { startPage: overdraftRepayments.startPage },
  WithdrawOverDraftObj: { startPage: drawings.startPage },
};

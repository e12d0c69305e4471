import { signedIn } from "../session/prompt.ts";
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
  LoanInfo: { startPage: signedIn(coreLoans.openCoreLoans) },
  OverDraftInfo: { startPage: signedIn(coreOverdrafts.openCoreOverdrafts) },
  ListAccountLoanVsOvd: { startPage: signedIn(allCredit.openAllCredit) },
  CreateLoan: { startPage: signedIn(opening.openLoanWish) },
  QueryLoan: { startPage: signedIn(loans.openLoans) },
  TranferStatement: { startPage: signedIn(repayments.openLoansToRepay), fromNativeLoan: repayments.fromNativeLoan },
  QueryOverDraftObj: { startPage: signedIn(overdrafts.openOverdrafts) },
  TranferOverDraft: { startPage: signedIn(overdraftRepayments.openOverdraftsToRepay) },
  WithdrawOverDraftObj: { startPage: signedIn(drawings.openOverdraftsToDraw) },
};

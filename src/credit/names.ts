import { signedIn } from "../session/prompt.ts";
import * as coreLoans from "./coreBank/loans.ts";
import * as coreOverdrafts from "./coreBank/overdrafts.ts";
import * as allCredit from "./loans/allCredit.ts";
import * as loans from "./loans/inquiry.ts";
import * as loanForm from "./loans/open/loanForm.ts";
import * as repayments from "./loans/repay.ts";
import * as drawings from "./overdrafts/draw.ts";
import * as overdrafts from "./overdrafts/inquiry.ts";
import * as overdraftRepayments from "./overdrafts/repay.ts";

/** The functions for loans and overdrafts that native and views call by name. */
export const names = {
  LoanInfo: { startPage: signedIn(coreLoans.openCoreLoans) },
  OverDraftInfo: { startPage: signedIn(coreOverdrafts.openCoreOverdrafts) },
  ListAccountLoanVsOvd: { startPage: signedIn(allCredit.openLoansAndOverdrafts) },
  CreateLoan: { startPage: signedIn(loanForm.openLoanForm) },
  QueryLoan: { startPage: signedIn(loans.openLoans) },
  TranferStatement: { startPage: signedIn(repayments.openLoansToRepay), fromNativeLoan: repayments.openRepaymentFromNative },
  QueryOverDraftObj: { startPage: signedIn(overdrafts.openOverdrafts) },
  TranferOverDraft: { startPage: signedIn(overdraftRepayments.openOverdraftsToRepay) },
  WithdrawOverDraftObj: { startPage: signedIn(drawings.openOverdraftsToDraw) },
};

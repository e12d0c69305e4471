import { signedIn } from "../session/prompt.ts";
import * as billOverdrafts from "./billOverdrafts/list.ts";
import * as billRegistration from "./billOverdrafts/register.ts";
import * as billRepayments from "./billOverdrafts/repay.ts";
import { openLoanRegistration } from "./loans/registration.ts";
import * as newOverdraft from "./overdrafts/limit/newOverdraft.ts";
import * as raise from "./overdrafts/limit/raisePages.ts";

/** The functions that native and views call by name, for the loan and overdraft services that aren't offered yet. */
export const names = {
  OpenOverDraftObj: { startPage: signedIn(newOverdraft.openNewOverdraft) },
  ModifyOverDraftObj: { startPage: signedIn(raise.openOverdraftsToRaise) },
  EvnLoanOpen: { startPage: signedIn(billRegistration.openBillOverdraftForm) },
  EvnLoanQuery: { startPage: signedIn(billOverdrafts.openBillOverdrafts) },
  EvnLoanPayment: { startPage: signedIn(billRepayments.openBillOverdraftsToRepay) },
  RegisterLoan: { openRegisterLoan: signedIn(openLoanRegistration) },
};

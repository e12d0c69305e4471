import * as billOverdrafts from "./billOverdrafts/list.ts";
import * as billRegistration from "./billOverdrafts/register.ts";
import * as billRepayments from "./billOverdrafts/repay.ts";
import { openRegisterLoan } from "./loans/registration.ts";
import * as newOverdraft from "./overdrafts/limit/open.ts";
import * as raise from "./overdrafts/limit/raise.ts";

/** The same for the credit services that aren't offered yet. */
export const names = {
  OpenOverDraftObj: { startPage: newOverdraft.startPage },
  ModifyOverDraftObj: { startPage: raise.startPage },
  EvnLoanOpen: { startPage: billRegistration.startPage },
  EvnLoanQuery: { startPage: billOverdrafts.startPage },
  EvnLoanPayment: { startPage: billRepayments.startPage },
  RegisterLoan: { openRegisterLoan },
};

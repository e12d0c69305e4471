import * as billOverdrafts from "./billOverdrafts/list.ts";
import * as billRegistration from "./billOverdrafts/register.ts";
import * as billRepayments from "./billOverdrafts/repay.ts";
import { openRegisterLoan } from "./loanRegistration.ts";
import * as newLine from "./newLines/open.ts";
import * as raise from "./newLines/raise.ts";

/** The same for the credit services that aren't offered yet. */
export const names = {
  OpenOverDraftObj: { startPage: newLine.startPage },
  ModifyOverDraftObj: { startPage: raise.startPage },
  EvnLoanOpen: { startPage: billRegistration.startPage },
  EvnLoanQuery: { startPage: billOverdrafts.startPage },
  EvnLoanPayment: { startPage: billRepayments.startPage },
  RegisterLoan: { openRegisterLoan },
};

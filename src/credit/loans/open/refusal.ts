import { showFailure } from "../../../backend/failures.ts";
import type { AnyAnswer } from "../../../backend/functions.ts";
import { offerToPayIn, showRefusalOrBranch } from "../../../customer/refusals.ts";
import { getText } from "../../../texts/texts.ts";

/**
 * Shows why a request for a new loan failed. Hide its usual dialog with `DIALOG_MODE.HIDDEN`. If the customer lacks money, the message has
 * a button for paying in. If they have no bank account, a page opens instead that helps them find a branch.
 */
export function showLoanFailure(answer?: AnyAnswer, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (answer.resultCode === "SAV-0184") offerToPayIn(answer, { label: getText("common.close"), handler() {} });
  else showRefusalOrBranch(answer);
}

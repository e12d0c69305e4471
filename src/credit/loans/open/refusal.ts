import { showFailure } from "../../../backend/failures.ts";
import type { Reply } from "../../../backend/functions.ts";
import { offerToPayIn, showRefusalOrBranch } from "../../../customer/refusals.ts";
import { getText } from "../../../texts/texts.ts";

/** Shows why no loan could be opened. A customer who must first pay money in, or go to a branch, gets a button for that. */
export function showLoanFailure(answer?: Reply, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (answer.resultCode === "SAV-0184") offerToPayIn(answer, { label: getText("common.close"), handler() {} });
  else showRefusalOrBranch(answer);
}

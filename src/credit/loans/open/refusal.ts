import { showFailure } from "../../../backend/failures.ts";
import type { Reply } from "../../../backend/functions.ts";
import { explainRefusal, offerToPayIn } from "../../../customer/refusals.ts";
import { getText } from "../../../texts/texts.ts";

/** Some customers only have to pay in first, or to go to a branch. */
export function tellWhyNoLoan(answer?: Reply, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (answer.resultCode === "SAV-0184") offerToPayIn(answer, { label: getText("common.close"), handler() {} });
  else explainRefusal(answer);
}

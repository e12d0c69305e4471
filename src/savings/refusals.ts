import type { Reply } from "../backend/functions.ts";
import { offerToPayIn } from "../funds/customerFile.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { findNearly } from "../session/prompt.ts";
import { getText } from "../texts/texts.ts";

/** The bank wants money in the customer's account first. */
const MUST_PAY_IN: unknown[] = ["SAV-0172", "SAV-0173", "SAV-0174"];

/** Tells of a refused question that leaves the telling to its caller. */
export function tellRefusal(answer?: Reply): void {
  if (!answer) popUp(getText("mes.system_error"));
  else if (MUST_PAY_IN.includes(answer.resultCode)) offerToPayIn(answer);
  else popUp(answer.resultDesc);
}

/** The same for the way into a service: a customer without a bank account is shown to the next branch. */
export function tellBarred(answer: Reply): void {
  if (MUST_PAY_IN.includes(answer.resultCode)) offerToPayIn(answer);
  else findNearly(answer);
}

import { tellFailure } from "../backend/client.ts";
import type { Ask, Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { askCustomerFile, type CustomerFile, offerToPayIn, showNoCustomerFile } from "../customer/file.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { findNearly } from "../session/prompt.ts";

/** The way into a service for customers with a file at the bank. Anybody else is told what is missing, and where to get it. */
export function enter(
  visit: Visit,
  question: Ask<"savCheckCIFExistence">,
  notice: Parameters<typeof showNoCustomerFile>[0],
  entered: (file: CustomerFile) => void,
): void {
  // The text "true" is no yes here
  const passed = (file: CustomerFile) => (file.cifExist === true ? entered(file) : showNoCustomerFile(notice, file));
  askCustomerFile(visit, question, passed, (answer) => (mustPayIn(answer) ? offerToPayIn(answer) : findNearly(answer)));
}

/** Tells of a refused question that leaves the telling to its caller. */
export function tellRefusal(answer?: Reply, problem?: unknown): void {
  if (!answer) tellFailure(answer, problem);
  else if (mustPayIn(answer)) offerToPayIn(answer);
  else popUp(answer.resultDesc);
}

/** The bank wants money in the customer's account first. */
const mustPayIn = ({ resultCode }: Reply): boolean => ["SAV-0172", "SAV-0173", "SAV-0174"].includes(String(resultCode));

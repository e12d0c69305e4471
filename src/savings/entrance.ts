import { showFailure } from "../backend/failures.ts";
import type { Ask, Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { callNamed, lookUp } from "../core/names.ts";
import { askCustomerFile, type CustomerFile } from "../customer/file.ts";
import { explainRefusal, offerToPayIn } from "../customer/refusals.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";

/** The way into a service for customers with a file at the bank. Anybody else is told what is missing, and where to get it. */
export function enter(
  visit: Visit,
  question: Ask<"savCheckCIFExistence">,
  notice: Notice,
  entered: (file: CustomerFile) => void,
): void {
  // The text "true" is no yes here
  const passed = (file: CustomerFile) => (file.cifExist === true ? entered(file) : showNoFile(notice, file));
  askCustomerFile(visit, question, passed, (answer) => (mustPayIn(answer) ? offerToPayIn(answer) : explainRefusal(answer)));
}

/** The page that says it. */
type Notice = "createSavingsPages_notice" | "createSavingsPartialPages_notice";

/** Tells a customer without a file where to get one; here, when the registration is offered. */
function showNoFile(page: Notice, file: CustomerFile): void {
  loadPage("view/bank-service/no-customer-file", () => {
    for (const button of find(`#${page}_register`)) {
      button.hidden = !lookUp("CifOBJ.registerCif");
      bindClick(button, () => callNamed("CifOBJ.registerCif", [file]));
    }
    changePage(page);
  });
}

/** Tells of a refused question that leaves the telling to its caller. */
export function tellWhyNoSaving(answer?: Reply, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (mustPayIn(answer)) offerToPayIn(answer);
  else popUp(answer.resultDesc);
}

/** The bank wants money in the customer's account first. */
const mustPayIn = ({ resultCode }: Reply): boolean => ["SAV-0172", "SAV-0173", "SAV-0174"].includes(String(resultCode));

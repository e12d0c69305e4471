import { showFailure } from "../backend/failures.ts";
import type { AnyAnswer, RequestFields } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { callByName, lookUp } from "../core/names.ts";
import { type CustomerFile, fetchCustomerFile } from "../customer/customerFile.ts";
import { offerToPayIn, showRefusalOrBranch } from "../customer/refusals.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadView } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";

/** Asks the bank for the customer file and runs `done` with it. If the customer has none, opens `noticePage`, which says how to get one. */
export function requireCustomerFile(
  visit: Visit,
  request: RequestFields<"savCheckCIFExistence">,
  noticePage: NoticePage,
  done: (file: CustomerFile) => void,
): void {
  // Only the boolean counts here, not the text "true"
  const checkFile = (file: CustomerFile) => (file.cifExist === true ? done(file) : openNoFileNotice(noticePage, file));
  fetchCustomerFile(visit, request, checkFile, (answer) =>
    mustPayIn(answer) ? offerToPayIn(answer) : showRefusalOrBranch(answer),
  );
}

/** The pages for a customer without a customer file. */
type NoticePage = "createSavingsPages_notice" | "createSavingsPartialPages_notice";

/** Opens the page that says how to get a customer file. It offers the registration, if that is switched on. */
function openNoFileNotice(page: NoticePage, file: CustomerFile): void {
  loadView("view/bank-service/no-customer-file", () => {
    for (const button of find(`#${page}_register`)) {
      button.hidden = !lookUp("CifOBJ.registerCif");
      bindClick(button, () => callByName("CifOBJ.registerCif", [file]));
    }
    changePage(page);
  });
}

/** Shows why a savings request failed, by the bank's `answer` or native's `problem`. If money is lacking, offers to pay in or go home. */
export function showSavingsFailure(answer?: AnyAnswer, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (mustPayIn(answer)) offerToPayIn(answer);
  else popUp(answer.resultDesc);
}

/** True if the bank refuses until there is money in the customer's account. */
const mustPayIn = ({ resultCode }: AnyAnswer): boolean => ["SAV-0172", "SAV-0173", "SAV-0174"].includes(String(resultCode));

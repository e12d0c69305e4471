import { showFailure } from "../backend/failures.ts";
import type { Reply, RequestFields } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { callNamed, lookUp } from "../core/names.ts";
import { askCustomerFile, type CustomerFile } from "../customer/file.ts";
import { offerToPayIn, showRefusalOrBranch } from "../customer/refusals.ts";
import { find } from "../screen/elements.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";

/** Asks the bank for the customer's file and runs `done` with it. Customers without one, or whom the bank refuses, are told instead. */
export function requireCustomerFile(
  visit: Visit,
  question: RequestFields<"savCheckCIFExistence">,
  noticePage: NoticePage,
  done: (file: CustomerFile) => void,
): void {
  // Only the boolean counts here, not the text "true"
  const checkFile = (file: CustomerFile) => (file.cifExist === true ? done(file) : openNoFileNotice(noticePage, file));
  askCustomerFile(visit, question, checkFile, (answer) =>
    mustPayIn(answer) ? offerToPayIn(answer) : showRefusalOrBranch(answer),
  );
}

/** The pages that say that the customer has no file. */
type NoticePage = "createSavingsPages_notice" | "createSavingsPartialPages_notice";

/** Opens the page that tells customers without a file where to get one. It offers the registration, if that is switched on. */
function openNoFileNotice(page: NoticePage, file: CustomerFile): void {
  loadPage("view/bank-service/no-customer-file", () => {
    for (const button of find(`#${page}_register`)) {
      button.hidden = !lookUp("CifOBJ.registerCif");
      bindClick(button, () => callNamed("CifOBJ.registerCif", [file]));
    }
    changePage(page);
  });
}

/** Shows why a request with `DIALOG_MODE.HIDDEN` failed. If the bank wants money in the account first, offers to pay it in. */
export function showSavingsFailure(answer?: Reply, problem?: unknown): void {
  if (!answer) showFailure(answer, problem);
  else if (mustPayIn(answer)) offerToPayIn(answer);
  else popUp(answer.resultDesc);
}

/** True if the bank refuses until there is money in the customer's account. */
const mustPayIn = ({ resultCode }: Reply): boolean => ["SAV-0172", "SAV-0173", "SAV-0174"].includes(String(resultCode));

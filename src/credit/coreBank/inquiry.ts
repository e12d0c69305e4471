import { showFailure } from "../../backend/failures.ts";
import type { Answer } from "../../backend/functions.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { showRefusalOrBranch } from "../../customer/refusals.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";

/** A list of loans or overdrafts from the core banking system: the bank's function that returns it, and the page that shows it. */
interface CoreList<F extends "cqLoanQueryInfo" | "cqTodQueryInfo"> {
  fn: F;
  view: string;
  page: string;
  /** Opens the page with the answer. */
  show(answer: Answer<F>): void;
}

/**
 * Asks the core banking system for the customer's loans or overdrafts and passes them to `definition.show`, which opens the page. If the
 * customer has no customer file, tells them instead.
 */
export function openCoreList<F extends "cqLoanQueryInfo" | "cqTodQueryInfo">(definition: CoreList<F>, service: Service): void {
  const visit = startVisit(definition.page);
  const { categoryCode = "", title = "" } = service;
  const fields = { categoryCode, header: { categoryCode }, title };
  // `fetchCustomerFile` would stop customers who aren't identified, but they may see these lists
  loadView(definition.view, () =>
    visit.ask(
      "savCheckCIFExistence",
      { ...fields },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done({ cifExist, cifNo = "", resultDesc }) {
          if (cifExist === true) visit.ask(definition.fn, { ...fields, cifNo }, { done: definition.show });
          else popUp(resultDesc || getText("common.findNearly"));
        },
        failed: (answer, problem) => (answer ? showRefusalOrBranch(answer) : showFailure(answer, problem)),
      },
    ),
  );
}

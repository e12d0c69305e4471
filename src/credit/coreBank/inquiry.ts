import { showFailure } from "../../backend/failures.ts";
import type { Answer } from "../../backend/functions.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import type { Service } from "../../core/service.ts";
import { showRefusalOrBranch } from "../../customer/refusals.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";

/** A list from the core banking system: the bank's function for it, and the page that shows it. */
interface CoreBankList<F extends "cqLoanQueryInfo" | "cqTodQueryInfo"> {
  fn: F;
  view: string;
  page: string;
  show(answer: Answer<F>): void;
}

/** Opens a list of loans or overdrafts from the core banking system. A customer without a file at the bank is told. */
export function openCoreBankList<F extends "cqLoanQueryInfo" | "cqTodQueryInfo">(list: CoreBankList<F>, service: Service): void {
  const visit = startVisit(list.page);
  const { categoryCode = "", title = "" } = service;
  const asked = { categoryCode, header: { categoryCode }, title };
  // Not by `askCustomerFile`: that stops customers who aren't identified, and they may see these lists too
  loadPage(list.view, () =>
    visit.ask(
      "savCheckCIFExistence",
      { ...asked },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done({ cifExist, cifNo = "", resultDesc }) {
          if (cifExist === true) visit.ask(list.fn, { ...asked, cifNo }, { done: list.show });
          else popUp(resultDesc || getText("common.findNearly"));
        },
        failed: (answer, problem) => (answer ? showRefusalOrBranch(answer) : showFailure(answer, problem)),
      },
    ),
  );
}

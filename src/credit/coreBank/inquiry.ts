import { showFailure } from "../../backend/failures.ts";
import type { Answer } from "../../backend/functions.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import type { RouteEntry } from "../../core/service.ts";
import { explainRefusal } from "../../customer/refusals.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";

/** What the bank's own books are asked for. */
interface Inquiry<F extends "cqLoanQueryInfo" | "cqTodQueryInfo"> {
  fn: F;
  view: string;
  page: string;
  show(answer: Answer<F>): void;
}

/** These inquiries are open to every customer with a file, whatever else is known of them. */
export function askCoreBank<F extends "cqLoanQueryInfo" | "cqTodQueryInfo">(inquiry: Inquiry<F>, entry: RouteEntry): void {
  const visit = startVisit(inquiry.page);
  const { categoryCode = "", title = "" } = entry;
  const asked = { categoryCode, header: { categoryCode }, title };
  loadPage(inquiry.view, () =>
    visit.ask(
      "savCheckCIFExistence",
      { ...asked },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done({ cifExist, cifNo = "", resultDesc }) {
          if (cifExist === true) visit.ask(inquiry.fn, { ...asked, cifNo }, { done: inquiry.show });
          else popUp(resultDesc || getText("common.findNearly"));
        },
        failed: (answer, problem) => (answer ? explainRefusal(answer) : showFailure(answer, problem)),
      },
    ),
  );
}

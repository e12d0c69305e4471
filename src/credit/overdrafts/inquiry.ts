import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { amountIn } from "../../screen/lists/listRows.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText, say } from "../../texts/texts.ts";
import { infoSection, showSecured } from "../creditDetail.ts";
import type { Line } from "./functions.ts";
import { lineFacts } from "./lineFacts.ts";
import { type LineService, openLineList } from "./list.ts";

const inquiry: LineService = {
  tag: "QueryOverDraftObj",
  view: "view/bank-service/overdraft/query",
  page: "queryListOverDraft",
  productCode: "CREATE_OVER_DRAFT",
  note: () => say("Quý khách bấm vào số tài khoản vay để xem chi tiết", "Tap a line to see its details"),
  open: showLine,
};

export const startPage = (entry: RouteEntry): void => openLineList(inquiry, entry);

/** A line, with the deposits that secure it. */
export function showLine(line: Line): void {
  loadPage(inquiry.view, () =>
    showSecured(
      "detailOverDraft_query",
      toArrayObject(line.listSavingAccount),
      infoSection(getText("loanInfo.infoLoan"), [
        ...lineFacts(line),
        [getText("loanInfo.availabel"), amountIn(line.ovdUtilisation)],
      ]),
    ),
  );
}

import type { RouteEntry } from "../../core/service.ts";
import { toArrayObject } from "../../core/values.ts";
import { amountIn, factSection } from "../../screen/facts.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText, say } from "../../texts/texts.ts";
import { showSecured } from "../creditDetail.ts";
import { overdraftFacts } from "./facts.ts";
import type { Overdraft } from "./functions.ts";
import { type OpenedList, type OverdraftService, openOverdraftList } from "./list.ts";

const inquiry: OverdraftService = {
  view: "view/bank-service/overdraft/query",
  page: "queryListOverDraft",
  productCode: "CREATE_OVER_DRAFT",
  note: () => say("Quý khách bấm vào số tài khoản thấu chi để xem chi tiết thấu chi.", "Tap an overdraft to see its details."),
  open: showOverdraft,
};

export const startPage = (entry: RouteEntry): void => openOverdraftList(inquiry, entry);

/** An overdraft, with the deposits that secure it. */
export function showOverdraft(overdraft: Overdraft, { categoryCode }: OpenedList): void {
  loadPage(inquiry.view, () =>
    showSecured(
      "detailOverDraft_query",
      { categoryCode, productCode: inquiry.productCode },
      {
        deposits: toArrayObject(overdraft.listSavingAccount),
        total: getText("bankService.loan.query.tongsotiendathauchi"),
      },
      factSection(getText("title.OverDraft.listOverdraft"), [
        ...overdraftFacts(overdraft),
        [getText("loanInfo.availabel"), amountIn(overdraft.ovdUtilisation)],
      ]),
    ),
  );
}

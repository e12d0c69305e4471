import type { Service } from "../../core/service.ts";
import { toArray } from "../../core/values.ts";
import { findIn } from "../../screen/elements.ts";
import { amountOrBlank, factSection } from "../../screen/facts.ts";
import { numberRow } from "../../screen/lists/listRows.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText, say } from "../../texts/texts.ts";
import { depositSection, dueDateLabel, openDetailPage } from "../creditDetail.ts";
import { overdraftFacts, withoutMinusSign } from "./facts.ts";
import type { Overdraft } from "./functions.ts";
import { type ListDefinition, type ListPage, openOverdraftList } from "./list.ts";
import { openPledgedDeposit } from "./pledgedDeposit.ts";

const PAGE = "detailOverDraft_query";

const inquiryList: ListDefinition = {
  view: "view/bank-service/overdraft/query",
  page: "queryListOverDraft",
  productCode: "CREATE_OVER_DRAFT",
  labels: () => ({ number: getText("ovdInfo.info_1"), limit: getText("loanInfo.info_15"), ends: getText("loanInfo.info_18") }),
  note: () => say("Quý khách bấm vào số tài khoản thấu chi để xem chi tiết thấu chi.", "Tap an overdraft to see its details."),
  adjust: (overdraft) => ({ ...overdraft, ovdUtilisation: withoutMinusSign(overdraft.ovdUtilisation) }),
  open: openOverdraftDetails,
};

/** Opens the list of the customer's overdrafts. A tap on one opens its details. */
export const openOverdrafts = (service: Service): void => openOverdraftList(inquiryList, service);

/**
 * Opens the details of an overdraft, with the deposits that secure it. A tap on a deposit asks the bank for its details. That request also
 * needs `listPage`, the list from which the customer chose the overdraft.
 */
export function openOverdraftDetails(overdraft: Overdraft, listPage: ListPage): void {
  const deposits = toArray(overdraft.listSavingAccount);
  const labels = { ends: dueDateLabel(), total: getText("bankService.loan.query.tongsotiendathauchi") };
  loadView(inquiryList.view, () => {
    openDetailPage(
      PAGE,
      factSection(undefined, [[getText("bankService.savings.TermDeposit.viewinfo.owner"), overdraft.ovdOwner || "_"]]),
      depositSection(getText("loanInfo.amountSavings"), deposits, labels, numberRow),
      factSection(getText("loanInfo.infoLoan"), [
        ...overdraftFacts(overdraft, { limit: getText("loanInfo.info_15") }),
        [getText("loanInfo.availabel"), amountOrBlank(overdraft.ovdUtilisation)],
      ]),
    );
    const buttons = findIn(PAGE, ".list button");
    deposits.forEach((deposit, i) => {
      bindClick(buttons[i], () => openPledgedDeposit(listPage, overdraft, deposit));
    });
  });
}

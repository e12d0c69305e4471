import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import type { CustomerFile } from "../../customer/customerFile.ts";
import { readPayableAmount } from "../../platform/widgets/money.ts";
import { find } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { removeFromHistory } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { fillDeposits, walletAndBankChannels } from "../deposits/list.ts";
import { requireCustomerFile } from "../eligibility.ts";
import { openPlanChange } from "./changePlan.ts";
import { openPotHistory } from "./history.ts";

const LIST = "listTopUpForChangePage";

/**
 * Opens the list of savings pots. The customer taps a pot to change its regular transfers or, on the second tab, to see its history.
 * A customer without a customer file sees how to get one instead.
 */
export function openPotsToChangePlan(service: Pick<Service, "categoryCode">): void {
  const { categoryCode = "" } = service;
  const visit = startVisit(LIST);
  requireCustomerFile(visit, { categoryCode }, "createSavingsPartialPages_notice", (customerFile) =>
    loadView("view/bank-service/TopUp/change-topup", () => openPotList(visit, categoryCode, customerFile)),
  );
}

function openPotList(visit: Visit, categoryCode: string, customerFile: CustomerFile): void {
  let tab = "change";
  const choose = (chosen: string) => {
    tab = chosen;
    for (const name of ["change", "history"]) {
      for (const button of find(`#${LIST}_${name}`)) {
        button.classList.toggle("active", name === tab);
        button.ariaSelected = String(name === tab);
      }
    }
  };
  visit.ask(
    "savQuerySavingsPart",
    { header: { categoryCode }, requestType: "4" },
    {
      done(answer) {
        const options = { amountTitle: getText("qa.availabel"), owner: true, channels: walletAndBankChannels() };
        fillDeposits(LIST, answer, options, (pot) => {
          if (tab === "history") return openPotHistory(visit, categoryCode, pot, customerFile.cifNo);
          openPlanChange(visit, {
            categoryCode,
            customerFile,
            ownerName: answer.customerName,
            minimumTransfer: readPayableAmount(answer.refId),
            pot,
          });
        });
        choose("change");
        for (const name of ["change", "history"]) bindClick(`#${LIST}_${name}`, () => choose(name));
        // Native may open this list over a pot's page. Back must not lead to that page: it could change the wrong pot
        removeFromHistory("changeTopUpPage");
        changePage(LIST);
      },
    },
  );
}

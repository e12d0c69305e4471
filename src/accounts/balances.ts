import { startVisit } from "../backend/visit.ts";
import { join, type Safe } from "../core/markup.ts";
import type { Service } from "../core/service.ts";
import { amountOrBlank } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { emptyRow, headRow, listRow, loadingRow } from "../screen/lists/listRows.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { user } from "../session/user.ts";
import { getText } from "../texts/texts.ts";
import { checkCustomerLevel, fetchAccounts } from "./coreAccounts.ts";
import { type CoreAccount, heldByBalances } from "./functions.ts";

const PAGE = "queryAvaibalePage";

/** Opens the list of accounts that are linked to the wallet, with their balances. */
export function openBalances(service: Service): void {
  const { categoryCode = "", title } = service;
  const request = { header: { categoryCode }, categoryCode, iGetCoreBalance: "1", ...heldByBalances(title) } as const;
  const accountsPage = { visit: startVisit(PAGE), page: PAGE, stopped: () => showRows(emptyRow()) };
  loadPage("view/bank-service/QueryAccountTranfer/Query", () => {
    showRows(loadingRow);
    changePage(PAGE);
    checkCustomerLevel(accountsPage, user().cifNo, () => fetchAccounts(accountsPage, request, { done: showBalances }));
  });
}

function showBalances(accounts: CoreAccount[]): void {
  const heads = headRow(getText("common.account_no"), getText("qa.availabel"));
  showRows(join(heads, ...accounts.map(balanceRow)));
}

const balanceRow = ({ accountNo, availBalance }: CoreAccount) => listRow({ left: accountNo, right: amountOrBlank(availBalance) });

const showRows = (rows: Safe) => setValueElement(`#${PAGE}_body`, rows);

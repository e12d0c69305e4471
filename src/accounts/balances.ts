import { startVisit } from "../backend/visit.ts";
import { joinHtml, type SafeHtml } from "../core/markup.ts";
import type { Service } from "../core/service.ts";
import { amountOrBlank } from "../screen/facts.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { headRow, listRow, loadingRow, retryRow } from "../screen/lists/listRows.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadView } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import { checkIdentityLevel, fetchAccounts } from "./coreAccounts.ts";
import { type CoreAccount, makeBalancesScreenFields } from "./functions.ts";

const PAGE = "queryAvaibalePage";

/** Opens the page that lists the bank accounts linked to the customer's wallet, with their balances. */
export function openBalances(service: Service): void {
  const { categoryCode = "", title } = service;
  const request = { header: { categoryCode }, categoryCode, iGetCoreBalance: "1", ...makeBalancesScreenFields(title) } as const;
  const onNoAccounts = () => {
    showRows(retryRow(say("Chưa xem được số dư tài khoản.", "Your balances can't be shown yet.")));
    bindClick(`#${PAGE}_body button`, load);
  };
  const accountsPage = { visit: startVisit(PAGE), page: PAGE, onNoAccounts };
  const load = () => {
    showRows(loadingRow);
    checkIdentityLevel(accountsPage, user().cifNo, () => fetchAccounts(accountsPage, request, { done: showBalances }));
  };
  loadView("view/bank-service/QueryAccountTranfer/Query", () => {
    changePage(PAGE);
    load();
  });
}

function showBalances(accounts: CoreAccount[]): void {
  const heads = headRow(getText("common.account_no"), getText("qa.availabel"));
  showRows(joinHtml(heads, ...accounts.map(balanceRow)));
}

const balanceRow = ({ accountNo, availBalance }: CoreAccount) => listRow({ left: accountNo, right: amountOrBlank(availBalance) });

const showRows = (rows: SafeHtml) => writeValue(`#${PAGE}_body`, rows);

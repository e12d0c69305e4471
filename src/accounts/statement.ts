import { showRefusal } from "../backend/failures.ts";
import type { AnyAnswer } from "../backend/functions.ts";
import { startVisit, type Visit } from "../backend/visit.ts";
import { type SafeHtml, smallLoadingIcon } from "../core/markup.ts";
import type { Service } from "../core/service.ts";
import { toArray } from "../core/values.ts";
import { find, showIf } from "../screen/elements.ts";
import { amountOrBlank } from "../screen/facts.ts";
import { readFieldForBank, writeValue } from "../screen/fields/fields.ts";
import { moveFocusTo } from "../screen/focus.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { openPicker } from "../screen/layers/pickers.ts";
import { emptyRow } from "../screen/lists/listRows.ts";
import { goBack } from "../screen/pages/back.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { fillSearchHeader } from "../screen/pages/fragments.ts";
import { loadView } from "../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import { checkIdentityLevel, fetchAccounts, openNotLinkedPage } from "./coreAccounts.ts";
import { type CoreAccount, makeStatementScreenFields } from "./functions.ts";
import { hasOwnDays, makeStatementRange, PERIODS, type Period } from "./periods.ts";
import { showStatementLines } from "./statementRows.ts";

const PAGE = "statementTranferPage";

/** One visit to the statement's page, with the account and the period that are chosen on it. */
interface Statement {
  visit: Visit;
  categoryCode: string;
  title: string;
  accounts: CoreAccount[];
  /** The number of the chosen account: undefined while the accounts are loading, and "" if none is chosen. */
  accountNo?: string;
  /** Repeats a search that was tapped before the accounts were loaded. */
  search?: () => void;
  period: Period;
}

/** The account and period that the page shows now, for the search button in its header. */
let currentStatement: Statement | undefined;

/** Opens the page for account statements, and loads the accounts for it. The customer chooses one and a period, and then searches. */
export function openStatement(service: Service): void {
  const visit = startVisit(PAGE);
  loadView("view/bank-service/QueryAccountTranfer/Statement", () => {
    const { categoryCode = "", title = "" } = service;
    const statement: Statement = { visit, categoryCode, title, accounts: [], period: PERIODS[0] };
    currentStatement = statement;
    setPeriod(statement, statement.period);
    writeCell("listCoreAccount", say("TK Quorvane", "Quorvane account"));
    showSearchHint();
    bindClick(`#${PAGE} .event_hinhThuc`, () => openPeriodPicker(statement));
    bindClick(`#${PAGE} .event_listCoreAccount`, () => openAccountPicker(statement));
    bindEvent(`#${PAGE} [data-type=date]`, "change", () => clearTransactions(statement));
    fillSearchHeader(PAGE, "AccStatement.searchAccountStatement");
    changePage(PAGE);
    loadAccounts(statement);
  });
}

/** Asks the bank for the transactions of the account and the period that are chosen on the statement's page, and lists them there. */
export function searchAccountStatement(): void {
  if (!currentStatement) return;
  const { visit, categoryCode, title, accounts, accountNo, period } = currentStatement;
  const range = makeStatementRange(period, readFieldForBank(`#${PAGE}_tuNgay`), readFieldForBank(`#${PAGE}_denNgay`));
  if (typeof range === "string") return popUp(getText(range));
  if (accountNo === undefined || accounts.length === 0) {
    currentStatement.search = visit.unlessLeft(searchAccountStatement);
    // The accounts failed to load before
    if (accountNo !== undefined) loadAccounts(currentStatement);
    return;
  }
  // The list may belong to another account or period
  showSearchHint();
  visit.ask(
    "getListStatement",
    { categoryCode, accountNo, ...range, ...makeStatementScreenFields(title, accounts, accountNo, periodOption(period)) },
    {
      signed: [accountNo],
      topic: "statement",
      done: ({ listStatement }) => {
        for (const list of find(`#${PAGE}_content`)) showStatementLines(list, toArray(listStatement));
        moveFocusTo(`#${PAGE}_content`);
      },
    },
  );
}

/** Loads the accounts, then their balances. The balances take the bank longer, and the customer can already choose an account. */
function loadAccounts(statement: Statement): void {
  statement.accountNo = undefined;
  writeCell("avaiableBalance", smallLoadingIcon);
  const onNoAccounts = () => {
    statement.accountNo ??= "";
    writeCell("avaiableBalance", "___");
  };
  const accountsPage = { visit: statement.visit, page: PAGE, onNoAccounts };
  const showNoneLinked = (answer: AnyAnswer) => showRefusal(answer, statement.visit.unlessLeft(openNotLinkedPage));
  const ask = (iGetCoreBalance: "0" | "1", done: (accounts: CoreAccount[]) => void) => {
    // If only the balances fail to load, the page stays open with its accounts
    const onClosed = iGetCoreBalance === "0" ? statement.visit.unlessLeft(() => goBack()) : undefined;
    const showListMissing = (reason?: string) => showRefusal({ resultDesc: reason || getText("thongbao.loiHeThong") }, onClosed);
    fetchAccounts(accountsPage, { iGetCoreBalance }, { done, onUnverifiedNoticeClosed: goBack, showListMissing, showNoneLinked });
  };

  checkIdentityLevel(accountsPage, user().custNo, () =>
    ask("0", (accounts) => {
      statement.accounts = accounts;
      const primary = accounts.filter(({ primaryAccount }) => primaryAccount === "1").at(-1);
      statement.accountNo = (primary ?? accounts[0])?.accountNo ?? "";
      if (statement.accountNo) writeCell("listCoreAccount", accountLabel(statement.accountNo));
      ask("1", (withBalances) => {
        statement.accounts = withBalances;
        showBalance(statement);
      });
      statement.search?.();
    }),
  );
}

function openAccountPicker(statement: Statement): void {
  const items = statement.accounts.map(({ accountNo = "" }) => ({ label_item: accountLabel(accountNo), value: accountNo }));
  const chosen = ({ value }: { value: string }) => {
    statement.accountNo = value;
    showBalance(statement);
    clearTransactions(statement);
  };
  if (items.length > 0) openPicker(`#${PAGE}_listCoreAccount`, items, chosen, statement.accountNo);
}

function openPeriodPicker(statement: Statement): void {
  const items = PERIODS.map((period) => ({ label_item: getText(period.text), value: periodOption(period), period }));
  const chosen = ({ period }: { period: Period }) => {
    setPeriod(statement, period);
    clearTransactions(statement);
  };
  openPicker(`#${PAGE}_hinhThuc`, items, chosen, periodOption(statement.period));
}

const periodOption = (period: Period) => String(PERIODS.indexOf(period));

/** Empties the list after another account or period was chosen, and drops the answer to a search that is still running. */
function clearTransactions({ visit }: Statement): void {
  visit.dropAnswer("statement");
  showSearchHint();
}

/** Sets the period, and shows the fields for the days if the customer chooses them. */
function setPeriod(statement: Statement, period: Period): void {
  statement.period = period;
  writeCell("hinhThuc", getText(period.text));
  showIf(`#${PAGE}_dateLabel, #${PAGE}_date`, hasOwnDays(period));
}

function showBalance({ accounts, accountNo }: Statement): void {
  writeCell("avaiableBalance", amountOrBlank(accounts.find((account) => account.accountNo === accountNo)?.availBalance));
}

const showSearchHint = () =>
  writeCell(
    "content",
    emptyRow(say("Quý khách bấm vào kính lúp để tra cứu", "Tap the magnifying glass to look up your transactions")),
  );

const accountLabel = (accountNo: string) => `${say("Số TK", "Account")} ${accountNo}`;

const writeCell = (cell: string, value: string | SafeHtml) => writeValue(`#${PAGE}_${cell}`, value);

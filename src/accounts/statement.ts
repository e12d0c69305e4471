import { showRefusal } from "../backend/failures.ts";
import type { Reply } from "../backend/functions.ts";
import { startVisit, type Visit } from "../backend/visit.ts";
import { imgSmallLoadingIcon, type Safe } from "../core/markup.ts";
import type { RouteEntry } from "../core/service.ts";
import { toArrayObject } from "../core/values.ts";
import { find, showIf } from "../screen/elements.ts";
import { amountIn } from "../screen/facts.ts";
import { setValueElement, textOn } from "../screen/fields/fields.ts";
import { goOnAt } from "../screen/focus.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { pickItem } from "../screen/layers/pickers.ts";
import { emptyRow } from "../screen/lists/listRows.ts";
import { backPage } from "../screen/pages/back.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { fillSearchHeader } from "../screen/pages/fragments.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { bindClick, bindEvent } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import { askAccounts, askCustomer, showNotLinked } from "./coreAccounts.ts";
import { type CoreAccount, heldByStatement } from "./functions.ts";
import { isChosen, PERIODS, type Period, rangeOf } from "./periods.ts";
import { showLines } from "./statementRows.ts";

const PAGE = "statementTranferPage";

interface Statement {
  visit: Visit;
  categoryCode: string;
  title: string;
  accounts: CoreAccount[];
  /** The number of the account on the page: empty when there is none, and nothing while the bank has yet to list them. */
  accountNo?: string;
  /** A search that was tapped before that. */
  search?: () => void;
  period: Period;
}

/** What the page shows. The search control of its header works on it. */
let statement: Statement | undefined;

/** Lets the customer see what has moved on one of their accounts. */
export function openStatement(entry: RouteEntry): void {
  const visit = startVisit(PAGE);
  loadPage("view/bank-service/QueryAccountTranfer/Statement", () => {
    const { categoryCode = "", title = "" } = entry;
    const opened: Statement = { visit, categoryCode, title, accounts: [], period: PERIODS[0] };
    statement = opened;
    choosePeriod(opened, opened.period);
    write("listCoreAccount", say("TK Quorvane", "Quorvane account"));
    askToSearch();
    bindClick(`#${PAGE} .event_hinhThuc`, () => offerPeriods(opened));
    bindClick(`#${PAGE} .event_listCoreAccount`, () => offerAccounts(opened));
    bindEvent(`#${PAGE} [data-type=date]`, "change", () => dropList(opened));
    fillSearchHeader(PAGE, "AccStatement.searchAccountStatement");
    changePage(PAGE);
    askForAccounts(opened);
  });
}

/** Asks for what the page says at this moment. */
export function searchAccountStatement(): void {
  if (!statement) return;
  const { visit, categoryCode, title, accounts, accountNo, period } = statement;
  const range = rangeOf(period, textOn(`#${PAGE}_tuNgay`), textOn(`#${PAGE}_denNgay`));
  if (typeof range === "string") return popUp(getText(range));
  if (accountNo === undefined || accounts.length === 0) {
    statement.search = visit.here(searchAccountStatement);
    // They couldn't be had before
    if (accountNo !== undefined) askForAccounts(statement);
    return;
  }
  // What was listed before doesn't answer this question
  askToSearch();
  visit.ask(
    "getListStatement",
    { categoryCode, accountNo, ...range, ...heldByStatement(title, accounts, accountNo, optionOf(period)) },
    {
      signed: [accountNo],
      about: "statement",
      done: ({ listStatement }) => {
        for (const list of find(`#${PAGE}_content`)) showLines(list, toArrayObject(listStatement));
        goOnAt(`#${PAGE}_content`);
      },
    },
  );
}

/** The accounts first, so that one can be chosen at once; their balances take the bank longer. */
function askForAccounts(opened: Statement): void {
  opened.accountNo = undefined;
  write("avaiableBalance", imgSmallLoadingIcon);
  const stopped = () => {
    opened.accountNo ??= "";
    write("avaiableBalance", "___");
  };
  const asking = { visit: opened.visit, page: PAGE, stopped };
  const notFound = (answer: Reply) => showRefusal(answer, opened.visit.here(showNotLinked));
  const ask = (iGetCoreBalance: "0" | "1", done: (accounts: CoreAccount[]) => void) => {
    // Without their balances the page still has its accounts
    const toldWhy = iGetCoreBalance === "0" ? opened.visit.here(() => backPage()) : undefined;
    const unlisted = (reason?: string) => showRefusal({ resultDesc: reason || getText("thongbao.loiHeThong") }, toldWhy);
    askAccounts(asking, { iGetCoreBalance }, { done, leave: backPage, unlisted, notFound });
  };

  askCustomer(asking, user().custNo, () =>
    ask("0", (accounts) => {
      opened.accounts = accounts;
      opened.accountNo = accounts.filter(({ primaryAccount }) => primaryAccount === "1").at(-1)?.accountNo ?? "";
      if (opened.accountNo) write("listCoreAccount", nameOf(opened.accountNo));
      ask("1", (withBalances) => {
        opened.accounts = withBalances;
        showBalance(opened);
      });
      opened.search?.();
    }),
  );
}

function offerAccounts(opened: Statement): void {
  const items = opened.accounts.map(({ accountNo = "" }) => ({ label_item: nameOf(accountNo), value: accountNo }));
  const chosen = ({ value }: { value: string }) => {
    opened.accountNo = value;
    showBalance(opened);
    dropList(opened);
  };
  if (items.length > 0) pickItem(`#${PAGE}_listCoreAccount`, items, chosen, opened.accountNo);
}

function offerPeriods(opened: Statement): void {
  const items = PERIODS.map((period) => ({ label_item: getText(period.text), value: optionOf(period), period }));
  const chosen = ({ period }: { period: Period }) => {
    choosePeriod(opened, period);
    dropList(opened);
  };
  pickItem(`#${PAGE}_hinhThuc`, items, chosen, optionOf(opened.period));
}

const optionOf = (period: Period) => String(PERIODS.indexOf(period));

/** What is listed belongs to another account or to other days. */
function dropList({ visit }: Statement): void {
  visit.forget("statement");
  askToSearch();
}

function choosePeriod(opened: Statement, period: Period): void {
  opened.period = period;
  write("hinhThuc", getText(period.text));
  showIf(`#${PAGE}_dateLabel, #${PAGE}_date`, isChosen(period));
}

function showBalance({ accounts, accountNo }: Statement): void {
  write("avaiableBalance", amountIn(accounts.find((account) => account.accountNo === accountNo)?.availBalance));
}

const askToSearch = () =>
  write(
    "content",
    emptyRow(say("Quý khách bấm vào kính lúp để tra cứu", "Tap the magnifying glass to look up your transactions")),
  );

const nameOf = (accountNo: string) => `${say("Số TK", "Account")} ${accountNo}`;

const write = (cell: string, value: string | Safe) => setValueElement(`#${PAGE}_${cell}`, value);

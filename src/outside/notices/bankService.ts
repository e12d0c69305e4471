import type { Answer } from "../../backend/functions.ts";
import { askOutsideVisit } from "../../backend/visit.ts";
import { isPictureAddress, joinHtml, type SafeHtml, safe, setHtml, toPlainText } from "../../core/markup.ts";
import { isArray, isEmpty, isEmptyText, isObject, toArray } from "../../core/values.ts";
import { contentOf, descriptionRow, type Item, rowDrawer, styleOf, type TableRow, valueRow } from "../../notices/detail/items.ts";
import type { Notice } from "../../notices/functions.ts";
import { find } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";

// A page like a receipt, with the result of an earlier operation on a deposit or an overdraft

const PAGE = "alertDetailBankServicePage";

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Each field of the answer can be an item. */
    getHistoryOverDraft: { request: { ovdType: string; transId: string; accountEwallet: string }; answer: object };
    savViewRedeemHistory: { request: { closeTransId: string }; answer: object };
  }
}

/** The operation whose result is shown. */
interface Operation extends Partial<Notice> {
  categoryCode?: string;
  accountEwallet?: string;
}

/** Asks the bank for the details of a transaction and opens the page with the result. */
export function getHistoryBankService({ transId = "", productCode, productId }: Operation): void {
  const header = { productCode, productId, transId };
  const done = ({ transAttribute }: Answer<"getTransactionDetail">) => loadDataService(toArray(transAttribute));
  askOutsideVisit("getTransactionDetail", { transId, header }, { done });
}

/** Asks the bank about an earlier operation on an overdraft and opens the page with the result. */
export function getHistoryOVerDraft({ categoryCode, goValue, transId = "", accountEwallet = "" }: Operation): void {
  const request = { ovdType: String(goValue ?? ""), transId, accountEwallet, header: { categoryCode } };
  askOutsideVisit("getHistoryOverDraft", request, { done: loadDataService });
}

/** Asks the bank about the withdrawal of a deposit and opens the page with the result. */
export function getHistorySavingRedeem({ categoryCode, transId = "" }: Operation): void {
  askOutsideVisit("savViewRedeemHistory", { closeTransId: transId, header: { categoryCode } }, { done: loadDataService });
}

/** Opens the page with the result of an operation. Takes a list of items, or an answer whose fields are items. */
export const loadDataService = (itemsOrAnswer: Item[] | object): void =>
  loadView("view/outside/bank-service", () => openResultPage(itemsOrAnswer));

function openResultPage(itemsOrAnswer: Item[] | object): void {
  const items: Item[] = (isArray(itemsOrAnswer) ? itemsOrAnswer : Object.values(itemsOrAnswer)).filter(isObject);
  const inArea = (area: number) => items.filter(({ areaType }) => !isEmptyText(areaType) && Number(areaType) === area);
  const write = (part: string, content: SafeHtml) => {
    for (const place of find(`${PAGE}_${part}`)) {
      setHtml(place, content);
      place.hidden = content.html === "";
    }
  };
  const information = inArea(4).filter(
    ({ type, displayName, displayValue }) => displayName && (type === "TB" || !isEmptyText(displayValue)),
  );

  setTitle(PAGE, toPlainText(String(inArea(1).at(-1)?.displayValue ?? "")) || getText("page.result_page"));
  // The bank may send its own picture, so that a failed operation doesn't get a tick
  const isSign = ({ type, displayValue }: Item) => type === "IM" && isPictureAddress(String(displayValue));
  const sign = inArea(2).filter(isSign).at(-1)?.displayValue ?? "ic/ic_png/ic_success.svg";
  for (const picture of find(`${PAGE}_sign`)) picture.setAttribute("src", String(sign));
  write(
    "time",
    joinHtml(
      ...inArea(2)
        .filter(({ type }) => type !== "IM")
        .map(statusLine),
    ),
  );
  write(
    "title",
    joinHtml(
      ...inArea(3)
        .slice(-1)
        .map((item) => safe`<div class="${styleOf(item)}">${contentOf(item)}</div>`),
    ),
  );
  write("content", joinHtml(...information.filter(({ type }) => type !== "TB").map(rowOf)));
  write("table", joinHtml(...information.map(({ rows }) => createTable(toArray(rows)))));
  changePage(PAGE);
}

const statusLine = (item: Item): SafeHtml => {
  const look = item.type === "FU" ? "title-success-game color-green" : "time-success";
  return safe`<div class="${look} ${styleOf(item)}">${contentOf(item)}</div>`;
};

const rowOf = (item: Item): SafeHtml => (item.type === "DE" ? descriptionRow(item) : valueRow(item));

/** Returns a table with these rows, headings first and totals last. */
function createTable(rows: TableRow[]): SafeHtml {
  if (isEmpty(rows)) return safe``;
  const ofType = (...types: string[]) => rows.filter(({ type = "" }) => types.includes(type));
  const [heads, body] = [ofType("th"), ofType("tr")];
  const totals = rows.filter((row) => !heads.includes(row) && !body.includes(row));
  const lines = [...heads, ...body, ...totals].map(rowDrawer(rows));
  return safe`<section class="card wide mg-full"><table class="width100 table-data-style-new">${lines}</table></section>`;
}

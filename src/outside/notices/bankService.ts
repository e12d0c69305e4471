import type { Answer } from "../../backend/functions.ts";
import { askOutsideVisit } from "../../backend/visit.ts";
import { isPicture, join, type Safe, safe, setHtml, toPlainText } from "../../core/markup.ts";
import { isArray, isEmptyObj, isEmptyStr, isObject, toArrayObject } from "../../core/values.ts";
import {
  contentOf,
  descriptionRow,
  type Item,
  labelValueRow,
  rowDrawer,
  styleOf,
  type TableRow,
} from "../../notices/detail/items.ts";
import type { Notice } from "../../notices/functions.ts";
import { find } from "../../screen/elements.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { getText } from "../../texts/texts.ts";

// A page like a receipt, with the result of an earlier operation on a deposit or an overdraft. It shows the same items as the details of a
// transaction, by rules of its own.

const PAGE = "alertDetailBankServicePage";

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Every field of the answer may be an item. */
    getHistoryOverDraft: { request: { ovdType: string; transId: string; accountEwallet: string }; answer: object };
    savViewRedeemHistory: { request: { closeTransId: string }; answer: object };
  }
}

/** The operation whose result is shown. */
interface Operation extends Partial<Notice> {
  categoryCode?: string;
  accountEwallet?: string;
}

/** Asks the bank for the details of a transaction and opens its result. */
export function getHistoryBankService({ transId = "", productCode, productId }: Operation): void {
  const header = { productCode, productId, transId };
  const done = ({ transAttribute }: Answer<"getTransactionDetail">) => loadDataService(toArrayObject(transAttribute));
  askOutsideVisit("getTransactionDetail", { transId, header }, { done });
}

/** Asks the bank about an earlier operation on an overdraft and opens its result. */
export function getHistoryOVerDraft({ categoryCode, goValue, transId = "", accountEwallet = "" }: Operation): void {
  const asked = { ovdType: String(goValue ?? ""), transId, accountEwallet, header: { categoryCode } };
  askOutsideVisit("getHistoryOverDraft", asked, { done: loadDataService });
}

/** Asks the bank about the settlement of a deposit and opens its result. */
export function getHistorySavingRedeem({ categoryCode, transId = "" }: Operation): void {
  askOutsideVisit("savViewRedeemHistory", { closeTransId: transId, header: { categoryCode } }, { done: loadDataService });
}

/** Opens the page with the result of an operation. Takes a list of items, or an answer whose fields are items. */
export const loadDataService = (given: Item[] | object): void => loadPage("view/outside/bank-service", () => openResult(given));

function openResult(given: Item[] | object): void {
  const items: Item[] = (isArray(given) ? given : Object.values(given)).filter(isObject);
  const inArea = (area: number) => items.filter(({ areaType }) => !isEmptyStr(areaType) && Number(areaType) === area);
  const write = (part: string, content: Safe) => {
    for (const place of find(`${PAGE}_${part}`)) {
      setHtml(place, content);
      place.hidden = content.html === "";
    }
  };
  const information = inArea(4).filter(
    ({ type, displayName, displayValue }) => displayName && (type === "TB" || !isEmptyStr(displayValue)),
  );

  setTitle(PAGE, toPlainText(String(inArea(1).at(-1)?.displayValue ?? "")) || getText("page.result_page"));
  // The bank may send its own picture, so that a failed operation doesn't get a tick
  const isSign = ({ type, displayValue }: Item) => type === "IM" && isPicture(String(displayValue));
  const sign = inArea(2).filter(isSign).at(-1)?.displayValue ?? "ic/ic_png/ic_success.svg";
  for (const picture of find(`${PAGE}_sign`)) picture.setAttribute("src", String(sign));
  write(
    "time",
    join(
      ...inArea(2)
        .filter(({ type }) => type !== "IM")
        .map(statusLine),
    ),
  );
  write(
    "title",
    join(
      ...inArea(3)
        .slice(-1)
        .map((item) => safe`<div class="${styleOf(item)}">${contentOf(item)}</div>`),
    ),
  );
  write("content", join(...information.filter(({ type }) => type !== "TB").map(rowOf)));
  write("table", join(...information.map(({ rows }) => createTable(toArrayObject(rows)))));
  changePage(PAGE);
}

const statusLine = (item: Item): Safe => {
  const look = item.type === "FU" ? "title-success-game color-green" : "time-success";
  return safe`<div class="${look} ${styleOf(item)}">${contentOf(item)}</div>`;
};

const rowOf = (item: Item): Safe => (item.type === "DE" ? descriptionRow(item) : labelValueRow(item));

/** Returns a table of these rows, headings first and totals last. */
function createTable(rows: TableRow[]): Safe {
  if (isEmptyObj(rows)) return safe``;
  const ofType = (...types: string[]) => rows.filter(({ type = "" }) => types.includes(type));
  const [heads, body] = [ofType("th"), ofType("tr")];
  const totals = rows.filter((row) => !heads.includes(row) && !body.includes(row));
  const lines = [...heads, ...body, ...totals].map(rowDrawer(rows));
  return safe`<section class="card wide mg-full"><table class="width100 table-data-style-new">${lines}</table></section>`;
}

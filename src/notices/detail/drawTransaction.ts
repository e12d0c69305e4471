import {
  filterTextClasses,
  isPictureAddress,
  joinHtml,
  type SafeHtml,
  safe,
  setHtml,
  toPlainText,
  toSafeHtmlWithoutLinks,
} from "../../core/markup.ts";
import { isArray, isEmpty, isObject, toArray, tryParseJSON } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { find } from "../../screen/elements.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { separatorRow } from "../../screen/tableRows.ts";
import { getText } from "../../texts/texts.ts";
import { cellsOf, contentOf, descriptionRow, type Item, labelOf, rowDrawer, styleOf, type TableRow, valueRow } from "./items.ts";

export const TRANSACTION_PAGE = "alertTransDetailPage";

/** Fills the page of a transaction with the items that the bank has sent. The caller has to bind the page's buttons and open it. */
export function fillTransactionPage(items: Item[]): void {
  const shown = items.filter(isShown);
  const inArea = (area: number) => shown.filter(({ areaType }) => Number.parseInt(String(areaType), 10) === area);

  const title = toPlainText(String(inArea(1).at(-1)?.displayValue ?? ""));
  setTitle(TRANSACTION_PAGE, title || getText("page.result_page"));
  drawHeader(inArea(2));

  const rows = inArea(4);
  const [wideTables, information] = [rows.filter(isWideTable), rows.filter((item) => !isWideTable(item))];
  const blocks = [joinHtml(...inArea(3).map(textLine)), information.length > 0 ? informationTable(information) : safe``];
  const cards = blocks.map((block) => safe`${block.html !== "" && safe`<section class="card">${block}</section>`}`);
  for (const content of find(`${TRANSACTION_PAGE}_content`)) setHtml(content, joinHtml(...cards, ...wideTables.map(wideTable)));
}

/** The label of an item that is only a line between rows. */
const LINE = '<hr class="grey">';

const isShown = ({ type, displayName, displayValue, descriptionTable }: Item): boolean =>
  ["BT", "TA", "IM", "TB"].includes(type ?? "") || displayName === LINE || Boolean(displayValue) || !isEmpty(descriptionTable);

/** Fills the page's header with the other party and the amount, beside a picture. Hides the header if there is no text for it. */
function drawHeader(items: Item[]): void {
  const picture = items.filter(({ type, displayValue }) => type === "IM" && isPictureAddress(String(displayValue))).at(-1);
  const lines = items.filter(({ type }) => type !== "IM").map(headerLine);
  for (const header of find(`${TRANSACTION_PAGE}_header`)) {
    header.hidden = lines.length === 0;
    header.classList.toggle("center", !picture);
    const image = picture && safe`<img class="${styleOf(picture)}" src="${picture.displayValue}" alt="">`;
    setHtml(header, safe`${image}<div>${lines}</div>`);
  }
}

function headerLine(item: Item): SafeHtml {
  const { displayName } = item;
  const colon = displayName && !displayName.includes(":") ? ": " : "";
  return safe`<div class="${styleOf(item)}"><bdi>${labelOf(item)}</bdi>${colon}<bdi>${contentOf(item)}</bdi></div>`;
}

const informationTable = (items: Item[]): SafeHtml =>
  safe`<table class="width100 table-info-style"><tbody>${items.map(itemRow)}</tbody></table>`;

/** Returns a line of text with a label and its value. The bank sends CSS classes for both together, or separately as "label|value". */
function textLine(item: Item): SafeHtml {
  const [label, value] = (item.dislayStyleMobile ?? "").split("|");
  if (!label || value === undefined)
    return safe`<div class="${styleOf(item)}"><bdi>${labelOf(item)}</bdi> <bdi>${contentOf(item)}</bdi></div>`;
  return safe`<div><bdi class="${filterTextClasses(label)}">${labelOf(item)}</bdi> <bdi class="${filterTextClasses(value)}">${contentOf(item)}</bdi></div>`;
}

function itemRow(item: Item, i: number): SafeHtml {
  if (item.displayName === LINE) return safe`<tr class="rule"><td colspan="2"><hr></td></tr>`;
  switch (item.type) {
    case "DE":
      return descriptionRow(item);
    case "TB":
      return tableRows(item);
    case "TB-OLD":
      return recordRows(item);
    case "TA":
      return safe`${i > 0 && separatorRow}<tr><td colspan="2" class="${styleOf(item)}">${labelOf(item)}</td></tr>`;
    case "CA":
      return valueRow(item, copyableValue(item));
    case "BT":
      return safe`<tr><td colspan="2" class="create_button ${styleOf(item)}">
        <button type="button" class="btn plain gotoFromCategory" data-category="${item.displayValue}">${labelOf(item)}</button></td></tr>`;
    default:
      return valueRow(item);
  }
}

const copyableValue = (item: Item): SafeHtml =>
  safe`<span class="value-copy">${contentOf(item)}</span> <span class="copy-btn"><button type="button" class="link copyText ${styleOf(item)}">${getText("wl.copyToClipboard")}</button></span>`;

/** Returns a row that lists the fields of records, which the bank sends as a JSON text. */
function recordRows(item: Item): SafeHtml {
  const records = tryParseJSON(item.displayValue);
  if (!isObject(records)) return safe``;
  const lines = (isArray(records) ? records : [records])
    .flatMap((record) => (isObject(record) ? Object.entries(record) : []))
    .filter(([name, value]) => name && value)
    .map(([name, value]) => safe`<p class="row"><span>${name}</span><b>${formatAmount(value) || value}</b></p>`);
  return safe`<tr><td colspan="2">${labelOf(item)}${lines}</td></tr>`;
}

// Tables with one or two columns are shown among the rows of information, wider ones in their own card

const isWideTable = (item: Item): boolean => item.type === "TB" && !isNarrow(countColumns(item));
const isNarrow = (columns: number): boolean => columns === 1 || columns === 2;

/** Returns the number of cells in a table's first row, or 0 if it has none. */
function countColumns({ rows }: Item): number {
  const row = toArray(rows).find(({ type }) => type === "tr");
  return row ? cellsOf(row).length : 0;
}

function wideTable(item: Item): SafeHtml {
  const rows = tableRows(item);
  return safe`${rows.html && safe`<section class="card wide"><table class="width100 table-data-style-new table-alert" tabindex="0">${rows}</table></section>`}`;
}

/** Returns the rows of a table, totals last. In a wide table the heads come first. Otherwise the rows keep the bank's order. */
function tableRows(item: Item): SafeHtml {
  const columns = countColumns(item);
  const rows = toArray(item.rows);
  const draw = rowDrawer(rows);
  const groupOf = ({ type }: TableRow) => {
    if (type === "th" || type === "cycle") return isNarrow(columns) ? 1 : 0;
    return type === "tr" ? 1 : 2;
  };
  const lines = [...rows]
    .sort((a, b) => groupOf(a) - groupOf(b))
    .map((row) => {
      if (row.type !== "cycle") return draw(row);
      const heads = cellsOf(row).map(
        (cell) => safe`<td colspan="${columns}" class="cycle">${toSafeHtmlWithoutLinks(String(cell))}</td>`,
      );
      return safe`${isNarrow(columns) && separatorRow}<tr>${heads}</tr>`;
    });
  return joinHtml(...lines);
}

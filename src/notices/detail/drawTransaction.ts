import {
  isPicture,
  join,
  type Safe,
  safe,
  setHtml,
  textClasses,
  toPlainText,
  toSafeHtmlWithoutLinks,
} from "../../core/markup.ts";
import { isArray, isEmptyObj, isObject, toArrayObject, tryParseJSON } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import { find } from "../../screen/elements.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { separatorRow } from "../../screen/tableRows.ts";
import { getText } from "../../texts/texts.ts";
import {
  cellsOf,
  contentOf,
  descriptionRow,
  type Item,
  labelOf,
  labelValueRow,
  rowDrawer,
  styleOf,
  type TableRow,
} from "./items.ts";

export const TRANSACTION_PAGE = "alertTransDetailPage";

/** Fills the page of a transaction with the items that the bank has sent. */
export function drawTransaction(items: Item[]): void {
  const shown = items.filter(isShown);
  const inArea = (area: number) => shown.filter(({ areaType }) => Number.parseInt(String(areaType), 10) === area);

  const title = toPlainText(String(inArea(1).at(-1)?.displayValue ?? ""));
  setTitle(TRANSACTION_PAGE, title || getText("page.result_page"));
  drawHeader(inArea(2));

  const rows = inArea(4);
  const [wideTables, information] = [rows.filter(isWideTable), rows.filter((item) => !isWideTable(item))];
  const blocks = [join(...inArea(3).map(textLine)), information.length > 0 ? informationTable(information) : safe``];
  const cards = blocks.map((block) => safe`${block.html !== "" && safe`<section class="card">${block}</section>`}`);
  for (const content of find(`${TRANSACTION_PAGE}_content`)) setHtml(content, join(...cards, ...wideTables.map(wideTable)));
}

/** The label of an item that is only a line between rows. */
const RULE = '<hr class="grey">';

const isShown = ({ type, displayName, displayValue, descriptionTable }: Item): boolean =>
  ["BT", "TA", "IM", "TB"].includes(type ?? "") || displayName === RULE || Boolean(displayValue) || !isEmptyObj(descriptionTable);

/** Fills the page's header with the other party and the amount, beside a picture. Without any text it is hidden. */
function drawHeader(items: Item[]): void {
  const picture = items.filter(({ type, displayValue }) => type === "IM" && isPicture(String(displayValue))).at(-1);
  const lines = items.filter(({ type }) => type !== "IM").map(headerLine);
  for (const header of find(`${TRANSACTION_PAGE}_header`)) {
    header.hidden = lines.length === 0;
    header.classList.toggle("center", !picture);
    const image = picture && safe`<img class="${styleOf(picture)}" src="${picture.displayValue}" alt="">`;
    setHtml(header, safe`${image}<div>${lines}</div>`);
  }
}

function headerLine(item: Item): Safe {
  const { displayName } = item;
  const colon = displayName && !displayName.includes(":") ? ": " : "";
  return safe`<div class="${styleOf(item)}"><bdi>${labelOf(item)}</bdi>${colon}<bdi>${contentOf(item)}</bdi></div>`;
}

const informationTable = (items: Item[]): Safe =>
  safe`<table class="width100 table-info-style"><tbody>${items.map(itemRow)}</tbody></table>`;

/** Makes a line of text from a label and its value. The bank's style may be one list of classes for both, or "label|value". */
function textLine(item: Item): Safe {
  const [label, value] = (item.dislayStyleMobile ?? "").split("|");
  if (!label || value === undefined)
    return safe`<div class="${styleOf(item)}"><bdi>${labelOf(item)}</bdi> <bdi>${contentOf(item)}</bdi></div>`;
  return safe`<div><bdi class="${textClasses(label)}">${labelOf(item)}</bdi> <bdi class="${textClasses(value)}">${contentOf(item)}</bdi></div>`;
}

function itemRow(item: Item, i: number): Safe {
  if (item.displayName === RULE) return safe`<tr class="rule"><td colspan="2"><hr></td></tr>`;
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
      return labelValueRow(item, copyableValue(item));
    case "BT":
      return safe`<tr><td colspan="2" class="create_button ${styleOf(item)}">
        <button type="button" class="btn plain gotoFromCategory" data-category="${item.displayValue}">${labelOf(item)}</button></td></tr>`;
    default:
      return labelValueRow(item);
  }
}

const copyableValue = (item: Item): Safe =>
  safe`<span class="value-copy">${contentOf(item)}</span> <span class="copy-btn"><button type="button" class="link copyText ${styleOf(item)}">${getText("wl.copyToClipboard")}</button></span>`;

/** Makes a row that lists the fields of records, which the bank sends as a JSON text. */
function recordRows(item: Item): Safe {
  const records = tryParseJSON(item.displayValue);
  if (!isObject(records)) return safe``;
  const lines = (isArray(records) ? records : [records])
    .flatMap((record) => (isObject(record) ? Object.entries(record) : []))
    .filter(([name, value]) => name && value)
    .map(([name, value]) => safe`<p class="row"><span>${name}</span><b>${formatAmount(value) || value}</b></p>`);
  return safe`<tr><td colspan="2">${labelOf(item)}${lines}</td></tr>`;
}

// Tables with one or two columns stand among the rows of information, wider ones in a card of their own

const isWideTable = (item: Item): boolean => item.type === "TB" && !isNarrow(countColumns(item));
const isNarrow = (columns: number): boolean => columns === 1 || columns === 2;

/** Returns the number of cells in a table's first row, or 0 if it has none. */
function countColumns({ rows }: Item): number {
  const row = toArrayObject(rows).find(({ type }) => type === "tr");
  return row ? cellsOf(row).length : 0;
}

function wideTable(item: Item): Safe {
  const rows = tableRows(item);
  return safe`${rows.html && safe`<section class="card wide"><table class="width100 table-data-style-new table-alert" tabindex="0">${rows}</table></section>`}`;
}

/** Makes the rows of a table, totals last. A wide table begins with all its heads; a narrow one keeps the bank's order. */
function tableRows(item: Item): Safe {
  const columns = countColumns(item);
  const rows = toArrayObject(item.rows);
  const draw = rowDrawer(rows);
  const groupOf = ({ type }: TableRow) => {
    if (type === "th" || type === "cycle") return isNarrow(columns) ? 1 : 0;
    return type === "tr" ? 1 : 2;
  };
  const lines = [...rows]
    .sort((one, other) => groupOf(one) - groupOf(other))
    .map((row) => {
      if (row.type !== "cycle") return draw(row);
      const heads = cellsOf(row).map(
        (cell) => safe`<td colspan="${columns}" class="cycle">${toSafeHtmlWithoutLinks(String(cell))}</td>`,
      );
      return safe`${isNarrow(columns) && separatorRow}<tr>${heads}</tr>`;
    });
  return join(...lines);
}

import { dropMarkup, isPicture, join, type Safe, safe, setHtml, textClasses, withoutLinks } from "../../core/markup.ts";
import { isArray, isEmptyObj, isObject, toArrayObject, tryParseJSON } from "../../core/values.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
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

/** Fills the page of a transaction with what the bank has described. */
export function drawTransaction(items: Item[]): void {
  const shown = items.filter(isShown);
  const inArea = (area: number) => shown.filter(({ areaType }) => Number.parseInt(String(areaType), 10) === area);

  const title = dropMarkup(String(inArea(1).at(-1)?.displayValue ?? ""));
  setTitle(TRANSACTION_PAGE, title || getText("page.result_page"));
  drawHeader(inArea(2));

  const rows = inArea(4);
  const [alone, joined] = [rows.filter(isTableAlone), rows.filter((item) => !isTableAlone(item))];
  const blocks = [join(...inArea(3).map(lineOf)), joined.length > 0 ? informationOf(joined) : safe``];
  const cards = blocks.map((block) => safe`${block.html !== "" && safe`<section class="card">${block}</section>`}`);
  for (const content of find(`${TRANSACTION_PAGE}_content`)) setHtml(content, join(...cards, ...alone.map(tableAlone)));
}

/** A rule line has nothing but its label. */
const RULE = '<hr class="grey">';

const isShown = ({ type, displayName, displayValue, descriptionTable }: Item): boolean =>
  ["BT", "TA", "IM", "TB"].includes(type ?? "") || displayName === RULE || Boolean(displayValue) || !isEmptyObj(descriptionTable);

/** Who and how much, beside a picture. A picture alone makes no header. */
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

const informationOf = (items: Item[]): Safe =>
  safe`<table class="width100 table-info-style"><tbody>${items.map(rowOf)}</tbody></table>`;

/** The style may hold two class lists, "label|value". */
function lineOf(item: Item): Safe {
  const [label, value] = (item.dislayStyleMobile ?? "").split("|");
  if (!label || value === undefined)
    return safe`<div class="${styleOf(item)}"><bdi>${labelOf(item)}</bdi> <bdi>${contentOf(item)}</bdi></div>`;
  return safe`<div><bdi class="${textClasses(label)}">${labelOf(item)}</bdi> <bdi class="${textClasses(value)}">${contentOf(item)}</bdi></div>`;
}

function rowOf(item: Item, i: number): Safe {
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
      return labelValueRow(item, copyable(item));
    case "BT":
      return safe`<tr><td colspan="2" class="create_button ${styleOf(item)}">
        <button type="button" class="btn plain gotoFromCategory" data-category="${item.displayValue}">${labelOf(item)}</button></td></tr>`;
    default:
      return labelValueRow(item);
  }
}

const copyable = (item: Item): Safe =>
  safe`<span class="value-copy">${contentOf(item)}</span> <span class="copy-btn"><button type="button" class="link copyText ${styleOf(item)}">${getText("wl.copyToClipboard")}</button></span>`;

/** A list of records as text: each value under its name. */
function recordRows(item: Item): Safe {
  const records = tryParseJSON(item.displayValue);
  if (!isObject(records)) return safe``;
  const lines = (isArray(records) ? records : [records])
    .flatMap((record) => (isObject(record) ? Object.entries(record) : []))
    .filter(([name, value]) => name && value)
    .map(([name, value]) => safe`<p class="row"><span>${name}</span><b>${plainMoney(value) || value}</b></p>`);
  return safe`<tr><td colspan="2">${labelOf(item)}${lines}</td></tr>`;
}

// A narrow table joins the rows of information, a wide one stands alone

const isTableAlone = (item: Item): boolean => item.type === "TB" && !isNarrow(columnsOf(item));
const isNarrow = (columns: number): boolean => columns === 1 || columns === 2;

/** Of the first row; 0 when there is none. */
function columnsOf({ rows }: Item): number {
  const row = toArrayObject(rows).find(({ type }) => type === "tr");
  return row ? cellsOf(row).length : 0;
}

function tableAlone(item: Item): Safe {
  const rows = tableRows(item);
  return safe`${rows.html && safe`<section class="card wide"><table class="width100 table-data-style-new table-alert" tabindex="0">${rows}</table></section>`}`;
}

/** The totals come last. A narrow table has its other rows in the bank's order, a wide one all that heads it first. */
function tableRows(item: Item): Safe {
  const columns = columnsOf(item);
  const rows = toArrayObject(item.rows);
  const draw = rowDrawer(rows);
  const placeOf = ({ type }: TableRow) => {
    if (type === "th" || type === "cycle") return isNarrow(columns) ? 1 : 0;
    return type === "tr" ? 1 : 2;
  };
  const lines = [...rows]
    .sort((one, other) => placeOf(one) - placeOf(other))
    .map((row) => {
      if (row.type !== "cycle") return draw(row);
      const heads = cellsOf(row).map((cell) => safe`<td colspan="${columns}" class="cycle">${withoutLinks(String(cell))}</td>`);
      return safe`${isNarrow(columns) && separatorRow}<tr>${heads}</tr>`;
    });
  return join(...lines);
}

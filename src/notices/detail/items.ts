import { type Safe, safe, textClasses, toSafeHtml, toSafeHtmlWithoutLinks } from "../../core/markup.ts";
import { isArray, type Many } from "../../core/values.ts";

/** A part of a page whose content the bank describes. Labels may carry formatting, values may hold other customers' words. */
export interface Item {
  /** Its place on the page: 1 title, 2 header, 3 lines of text, 4 rows of information and tables. Others aren't shown. */
  areaType?: number | string;
  /** What it shows: "IM" a picture, "TB" a table, "DE" a description, and so on. */
  type?: string;
  displayName?: string;
  displayValue?: string | number;
  /** CSS classes. */
  dislayStyleMobile?: string;
  descriptionTable?: unknown;
  rows?: Many<TableRow>;
}

export interface TableRow {
  /** "th" is the table's head, "tr" a row, "cycle" the head of a group, anything else a total. */
  type?: string;
  cols?: Many<string | number>;
}

/** Returns an item's label with the bank's formatting. */
export const labelOf = ({ displayName }: Item): Safe => toSafeHtml(displayName ?? "");
/** Returns an item's value with its formatting, but without links and pictures. */
export const contentOf = ({ displayValue }: Item): Safe => toSafeHtmlWithoutLinks(String(displayValue ?? ""));
/** Returns those of an item's CSS classes that the app allows. */
export const styleOf = ({ dislayStyleMobile }: Item): string => textClasses(dislayStyleMobile);

/** Makes a table row with the item's label above its value. */
export const descriptionRow = (item: Item): Safe =>
  safe`<tr><td colspan="2"><p>${labelOf(item)}</p><div class="description">${contentOf(item)}</div></td></tr>`;

/** Makes a table row with the item's label beside its value, or beside `value`. */
export const labelValueRow = (item: Item, value: Safe = contentOf(item)): Safe => {
  const isLongCode = /^\S{24,}$/.test(String(item.displayValue));
  return safe`<tr><td class="${styleOf(item)}">${labelOf(item)}</td><td class="${styleOf(item)} ${isLongCode && "long-code"}">${value}</td></tr>`;
};

/** Returns the function that draws the rows of this table. Columns that hold only numbers are aligned to the right. */
export function rowDrawer(rows: TableRow[]): (row: TableRow) => Safe {
  const lines = rows.filter(({ type }) => type === "tr").map(cellsOf);
  const hasFigures = (column: number) => lines.length > 0 && lines.every((cells) => /^-?[\d,.]+$/.test(String(cells[column])));
  return (row) => {
    const head = row.type === "th" && "thead ";
    const cells = cellsOf(row).map(
      (cell, i) => safe`<td class="${head}${hasFigures(i) && "align-right"}">${toSafeHtmlWithoutLinks(String(cell))}</td>`,
    );
    return safe`<tr>${cells}</tr>`;
  };
}

/** Returns the cells of a row. The bank sends a single cell without a list around it. */
export const cellsOf = ({ cols = [] }: TableRow) => (isArray(cols) ? cols : [cols ?? ""]);

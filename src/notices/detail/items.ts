import { filterTextClasses, type SafeHtml, safe, toSafeHtml, toSafeHtmlWithoutLinks } from "../../core/markup.ts";
import { isArray, type OneOrMany } from "../../core/values.ts";

/** A part of a page whose content the bank decides. Labels may have formatting. Other customers may have written the values. */
export interface Item {
  /** The item's place on the page: 1 title, 2 header, 3 lines of text, 4 rows of information and tables. Others aren't shown. */
  areaType?: number | string;
  /** What the item shows: "IM" a picture, "TB" a table, "DE" a description, and so on. */
  type?: string;
  displayName?: string;
  displayValue?: string | number;
  /** CSS classes. */
  dislayStyleMobile?: string;
  descriptionTable?: unknown;
  rows?: OneOrMany<TableRow>;
}

export interface TableRow {
  /** "th" is the table's head, "tr" a row, "cycle" the head of a group, anything else a total. */
  type?: string;
  cols?: OneOrMany<string | number>;
}

/** Returns an item's label with the bank's formatting. */
export const labelOf = ({ displayName }: Item): SafeHtml => toSafeHtml(displayName ?? "");
/** Returns an item's value with its formatting, but without links and pictures. */
export const contentOf = ({ displayValue }: Item): SafeHtml => toSafeHtmlWithoutLinks(String(displayValue ?? ""));
/** Returns those of an item's CSS classes that the app allows. */
export const styleOf = ({ dislayStyleMobile }: Item): string => filterTextClasses(dislayStyleMobile);

/** Returns a table row with an item's label above its value. */
export const descriptionRow = (item: Item): SafeHtml =>
  safe`<tr><td colspan="2"><p>${labelOf(item)}</p><div class="description">${contentOf(item)}</div></td></tr>`;

/** Returns a table row with an item's label and, beside it, `value`. By default that is the item's own value. */
export const valueRow = (item: Item, value: SafeHtml = contentOf(item)): SafeHtml => {
  const isLongCode = /^\S{24,}$/.test(String(item.displayValue));
  return safe`<tr><td class="${styleOf(item)}">${labelOf(item)}</td><td class="${styleOf(item)} ${isLongCode && "long-code"}">${value}</td></tr>`;
};

/** Returns a function that makes the HTML of a table's row. Columns that hold only numbers in `allRows` are aligned to the right. */
export function rowDrawer(allRows: TableRow[]): (row: TableRow) => SafeHtml {
  const lines = allRows.filter(({ type }) => type === "tr").map(cellsOf);
  const isNumeric = (column: number) => lines.length > 0 && lines.every((cells) => /^-?[\d,.]+$/.test(String(cells[column])));
  return (row) => {
    const head = row.type === "th" && "thead ";
    const cells = cellsOf(row).map(
      (cell, i) => safe`<td class="${head}${isNumeric(i) && "align-right"}">${toSafeHtmlWithoutLinks(String(cell))}</td>`,
    );
    return safe`<tr>${cells}</tr>`;
  };
}

/** Returns the cells of a row. The bank sends a single cell without a list around it. */
export const cellsOf = ({ cols = [] }: TableRow) => (isArray(cols) ? cols : [cols ?? ""]);

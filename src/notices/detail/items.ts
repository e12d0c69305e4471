import { formatted, type Safe, safe, textClasses, withoutLinks } from "../../core/markup.ts";
import { isArray, type Many } from "../../core/values.ts";

/** A piece of a screen that the bank describes itself. Its labels may carry formatting; other people have a part in its values. */
export interface Item {
  /** Where it goes: 1 title, 2 header, 3 lines of text, 4 rows of information, 5 further tables. */
  areaType?: number | string;
  /** What it is: "IM" picture, "TB" table, "DE" description, and so on. */
  type?: string;
  displayName?: string;
  displayValue?: string | number;
  /** Classes for its look. */
  dislayStyleMobile?: string;
  descriptionTable?: unknown;
  rows?: Many<TableRow>;
}

export interface TableRow {
  /** "th" heads the table, "tr" is a row, "cycle" heads a group; anything else is a total. */
  type?: string;
  cols?: Many<string | number>;
}

export const labelOf = ({ displayName }: Item): Safe => formatted(displayName ?? "");
export const contentOf = ({ displayValue }: Item): Safe => withoutLinks(String(displayValue ?? ""));
export const styleOf = ({ dislayStyleMobile }: Item): string => textClasses(dislayStyleMobile);

export const descriptionRow = (item: Item): Safe =>
  safe`<tr><td colspan="2"><p>${labelOf(item)}</p><div class="description">${contentOf(item)}</div></td></tr>`;

export const labelValueRow = (item: Item, value: Safe = contentOf(item)): Safe => {
  const isLongCode = /^\S{24,}$/.test(String(item.displayValue));
  return safe`<tr><td class="${styleOf(item)}">${labelOf(item)}</td><td class="${styleOf(item)} ${isLongCode && "long-code"}">${value}</td></tr>`;
};

/** Draws the rows of a table. Columns of nothing but figures stand at the right, so that they can be compared. */
export function rowDrawer(rows: TableRow[]): (row: TableRow) => Safe {
  const lines = rows.filter(({ type }) => type === "tr").map(cellsOf);
  const hasFigures = (column: number) => lines.length > 0 && lines.every((cells) => /^-?[\d,.]+$/.test(String(cells[column])));
  return (row) => {
    const head = row.type === "th" && "thead ";
    const cells = cellsOf(row).map(
      (cell, i) => safe`<td class="${head}${hasFigures(i) && "align-right"}">${withoutLinks(String(cell))}</td>`,
    );
    return safe`<tr>${cells}</tr>`;
  };
}

/** Empty cells keep their place; a single one comes bare. */
export const cellsOf = ({ cols = [] }: TableRow) => (isArray(cols) ? cols : [cols ?? ""]);

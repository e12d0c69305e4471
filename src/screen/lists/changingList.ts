import type { SafeHtml } from "../../core/markup.ts";
import { moveFocusOffRow } from "../focus.ts";
import { parseRow } from "./longList.ts";

/** Replaces the rows of a list, but keeps the elements of unchanged rows, so that the focus stays. Of two equal rows, one may be lost. */
export function updateList(list: Element, rows: SafeHtml[]): void {
  const oldRows = [...list.children];
  const newRows = rows.map(parseRow).map((row) => oldRows.find((old) => old.isEqualNode(row)) ?? row);
  for (const row of oldRows.filter((old) => !newRows.includes(old))) {
    moveFocusOffRow(row);
    row.remove();
  }
  for (const [i, row] of newRows.entries()) if (list.children[i] !== row) list.insertBefore(row, list.children[i] ?? null);
}

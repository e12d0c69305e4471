import type { Safe } from "../../core/markup.ts";
import { moveFocusOffRow } from "../focus.ts";
import { rowFrom } from "./longList.ts";

/**
 * Replaces the rows of a list, but keeps those that haven't changed. They keep the focus, and screen readers read only the new ones in a
 * live region. No two rows may be equal.
 */
export function updateList(list: Element, rows: Safe[]): void {
  const standing = [...list.children];
  const next = rows.map(rowFrom).map((row) => standing.find((old) => old.isEqualNode(row)) ?? row);
  for (const row of standing.filter((old) => !next.includes(old))) {
    moveFocusOffRow(row);
    row.remove();
  }
  for (const [i, row] of next.entries()) if (list.children[i] !== row) list.insertBefore(row, list.children[i] ?? null);
}

import type { Safe } from "../../core/markup.ts";
import { leaveRow } from "../focus.ts";
import { rowFrom } from "./longList.ts";

/**
 * Writes a list whose rows all differ, and leaves those in place that stay as they are: they keep the focus, and where the list is
 * a live region a screen reader reads only what is new.
 */
export function updateList(list: Element, rows: Safe[]): void {
  const standing = [...list.children];
  const next = rows.map(rowFrom).map((row) => standing.find((old) => old.isEqualNode(row)) ?? row);
  for (const row of standing.filter((old) => !next.includes(old))) {
    leaveRow(row);
    row.remove();
  }
  for (const [i, row] of next.entries()) if (list.children[i] !== row) list.insertBefore(row, list.children[i] ?? null);
}

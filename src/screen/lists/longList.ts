import { type SafeHtml, setHtml } from "../../core/markup.ts";
import { whenIdle } from "../../platform/documentPages.ts";
import { find } from "../elements.ts";

/** How many rows fill the screen of any phone. */
const ONE_SCREEN = 12;

/** Replaces the rows of a list that may be long. The first `atOnce` rows appear at once, and the others while the phone is idle. */
export function fillLongList<T>(list: Element, items: T[], makeRow: (item: T) => Element, atOnce = ONE_SCREEN): void {
  const add = (from: number, end: number) => {
    const rows = items.slice(from, end).map(makeRow);
    list.append(...rows);
    if (end < items.length) whenIdle(() => rows.some((row) => row.parentElement === list) && add(end, end + ONE_SCREEN));
  };
  list.replaceChildren();
  add(0, Math.max(atOnce, ONE_SCREEN));
}

/** Returns the first element in the HTML of a list's row. Throws if there is none. */
export function parseRow(markup: SafeHtml): HTMLElement {
  const list = document.createElement("ul");
  setHtml(list, markup);
  const [row] = find(list.children);
  if (!row) throw new Error("This is no row of a list");
  return row;
}

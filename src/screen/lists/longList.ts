import { type Safe, setHtml } from "../../core/markup.ts";
import { whenIdle } from "../../platform/frame.ts";
import { find } from "../elements.ts";

const ONE_SCREEN = 12;

/**
 * Fills a list that may be long: the rows that fit the screen at once, the others while the phone is idle. Stops if the list is filled
 * anew.
 */
export function fillLongList<T>(list: Element, items: T[], rowOf: (item: T) => Element, atOnce = ONE_SCREEN): void {
  const add = (from: number, end: number) => {
    const rows = items.slice(from, end).map(rowOf);
    list.append(...rows);
    if (end < items.length) whenIdle(() => rows.some((row) => row.parentElement === list) && add(end, end + ONE_SCREEN));
  };
  list.replaceChildren();
  add(0, Math.max(atOnce, ONE_SCREEN));
}

/** Returns the row that HTML describes as an element. Throws if it describes none. */
export function rowFrom(markup: Safe): HTMLElement {
  const list = document.createElement("ul");
  setHtml(list, markup);
  const [row] = find(list.children);
  if (!row) throw new Error("This is no row of a list");
  return row;
}

import { type Safe, setHtml } from "../../core/markup.ts";
import { whenIdle } from "../../platform/frame.ts";
import { find } from "../elements.ts";

const ONE_SCREEN = 12;

/**
 * Fills a list that may be long. What fits the screen stands there at once; the rows below it come while the phone has nothing
 * else to do, unless the list has been filled anew by then.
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

/** A row of a list as an element. */
export function rowFrom(markup: Safe): HTMLElement {
  const list = document.createElement("ul");
  setHtml(list, markup);
  const [row] = find(list.children);
  if (!row) throw new Error("This is no row of a list");
  return row;
}

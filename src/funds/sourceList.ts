import { safe, setHtml } from "../core/markup.ts";
import { setBackground } from "../screen/elements.ts";
import { bindClick } from "../screen/taps/taps.ts";
import type { Source } from "./functions.ts";
import { numberInList, sourceNameOf } from "./sources.ts";

/** Fills a list with the sources that have a name. `picked` runs when the customer taps one. */
export function showSourceList(list: Element | null, sources: Source[], picked: (source: Source) => void): void {
  if (!list) return;
  list.replaceChildren(...sources.filter((source) => sourceNameOf(source)).map((source) => sourceRow(source, sources, picked)));
}

function sourceRow(source: Source, all: Source[], picked: (source: Source) => void): HTMLElement {
  const row = document.createElement("button");
  row.type = "button";
  row.className = "select-option";
  setHtml(row, safe`<b>${sourceNameOf(source)}</b><span>${numberInList(source, all)}</span>`);
  setBackground(row, source.icon);
  bindClick(row, () => picked(source));
  return row;
}

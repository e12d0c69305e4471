import { safe, setHtml } from "../core/markup.ts";
import { setBackgroundPicture } from "../screen/elements.ts";
import { bindClick } from "../screen/taps/taps.ts";
import type { Source } from "./functions.ts";
import { listedSourceNumber, sourceNameOf } from "./sources.ts";

/** Replaces the rows of `list` by one for each source that has a name. `onPick` gets the source that the customer taps. */
export function showSourceRows(list: Element | null, sources: Source[], onPick: (source: Source) => void): void {
  if (!list) return;
  list.replaceChildren(...sources.filter((source) => sourceNameOf(source)).map((source) => sourceRow(source, sources, onPick)));
}

function sourceRow(source: Source, all: Source[], onPick: (source: Source) => void): HTMLElement {
  const row = document.createElement("button");
  row.type = "button";
  row.className = "select-option";
  setHtml(row, safe`<b>${sourceNameOf(source)}</b><span>${listedSourceNumber(source, all)}</span>`);
  setBackgroundPicture(row, source.icon);
  bindClick(row, () => onPick(source));
  return row;
}

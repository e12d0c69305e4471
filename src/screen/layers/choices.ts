import type { Ref } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";
import { openLayer } from "./layers.ts";

/**
 * Offers the entries of an open list for choice: by tap, or with the arrow keys and Enter. Only these entries are bound, so
 * that each list gives its own items. `close` runs before `chosen`, which may open the next list.
 */
export function bindChoices(
  list: HTMLElement,
  entries: HTMLElement[],
  close: () => void,
  chosen: (entry: HTMLElement, index: number) => void,
): void {
  list.role = "listbox";
  for (const entry of entries) {
    entry.role = "option";
    entry.tabIndex = 0;
  }
  const marked = entries.find((entry) => entry.ariaSelected === "true") ?? entries[0];
  const leave = openLayer(list.closest<HTMLElement>("[role=dialog]") ?? list, { close, first: marked });
  // A long list opens at what is chosen
  if (marked) list.scrollTop += marked.getBoundingClientRect().top - list.getBoundingClientRect().top - list.clientHeight / 2;
  bindClick(entries, (entry) => {
    leave();
    chosen(entry, entries.indexOf(entry));
  });
  // A property, so that the next opening replaces it
  list.onkeydown = (event) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    entries.at((entries.indexOf(event.target as HTMLElement) + step) % entries.length)?.focus();
    event.preventDefault();
  };
}

/** Closes a list at a tap on its backdrop. What stands on the backdrop has its own taps. */
export function closeOnBackdropTap(backdrop: Ref, close: () => void): void {
  bindClick(backdrop, (el, { target }) => {
    if (target === el) close();
  });
}

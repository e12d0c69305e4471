import type { Ref } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";
import { openLayer } from "./layers.ts";

/** Lets the customer choose an entry of an open list by tap, arrow keys and Enter. `close` runs before `chosen`. */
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
  // Scrolls a long list to the chosen entry
  if (marked) list.scrollTop += marked.getBoundingClientRect().top - list.getBoundingClientRect().top - list.clientHeight / 2;
  bindClick(entries, (entry) => {
    leave();
    chosen(entry, entries.indexOf(entry));
  });
  // The next opening replaces this listener
  list.onkeydown = (event) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    entries.at((entries.indexOf(event.target as HTMLElement) + step) % entries.length)?.focus();
    event.preventDefault();
  };
}

/** Runs `close` at a tap on the backdrop itself, not on what lies on it. */
export function closeOnBackdropTap(backdrop: Ref, close: () => void): void {
  bindClick(backdrop, (el, { target }) => {
    if (target === el) close();
  });
}

import type { SelectorOrElement } from "../elements.ts";
import { bindClick } from "../taps/taps.ts";
import { openLayer } from "./layers.ts";

/** Shows a list. A tap on an option runs `close`, which must hide the list, then `onPick`. Taps beside it need `closeOnBackdropTap`. */
export function openChoiceList(
  list: HTMLElement,
  options: HTMLElement[],
  close: () => void,
  onPick: (option: HTMLElement, index: number) => void,
): void {
  list.role = "listbox";
  for (const option of options) {
    option.role = "option";
    option.tabIndex = 0;
  }
  const marked = options.find((option) => option.ariaSelected === "true") ?? options[0];
  const closeList = openLayer(list.closest<HTMLElement>("[role=dialog]") ?? list, { close, firstFocus: marked });
  // Scrolls a long list to the marked option
  if (marked) list.scrollTop += marked.getBoundingClientRect().top - list.getBoundingClientRect().top - list.clientHeight / 2;
  bindClick(options, (option) => {
    closeList();
    onPick(option, options.indexOf(option));
  });
  // The next opening replaces this listener
  list.onkeydown = (event) => {
    const step = { ArrowDown: 1, ArrowUp: -1 }[event.key];
    if (!step) return;
    options.at((options.indexOf(event.target as HTMLElement) + step) % options.length)?.focus();
    event.preventDefault();
  };
}

/** Runs `close` when the customer taps the backdrop itself, not what lies on it. */
export function closeOnBackdropTap(backdrop: SelectorOrElement, close: () => void): void {
  bindClick(backdrop, (el, { target }) => {
    if (target === el) close();
  });
}

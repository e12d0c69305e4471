import { find, type SelectorOrElement } from "./elements.ts";

/** Moves the focus to any element, so that the keyboard and screen readers go on from there. Doesn't scroll. */
export function moveFocusTo(element: SelectorOrElement): void {
  const [el] = find(element);
  if (!el) return;
  // Without a `tabindex`, most elements can't have the focus
  if (el.tabIndex < 0) el.tabIndex = -1;
  el.focus({ preventScroll: true });
}

/** Moves the focus from a row that is about to be removed to a neighbouring row or the list. Does nothing if the focus is elsewhere. */
export function moveFocusOffRow(row: Element): void {
  const neighbour = row.nextElementSibling ?? row.previousElementSibling ?? row.parentElement;
  if (row.contains(document.activeElement)) moveFocusTo(neighbour);
}

/** Takes the focus from a text field, which closes the phone's keyboard. Buttons and links keep the focus. */
export function blurTextField(): void {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement.matches("input, textarea")) activeElement.blur();
}

import { find, type Ref } from "./elements.ts";

/** Lets the keyboard go on from here, and a screen reader read what stands here. Nobody else sees anything of it. */
export function goOnAt(ref: Ref): void {
  const [place] = find(ref);
  if (!place) return;
  if (place.tabIndex < 0) place.tabIndex = -1;
  place.focus({ preventScroll: true });
}

/** The same at the neighbour of a row that is about to go, for whoever is on that row. */
export function leaveRow(row: Element): void {
  const near = row.nextElementSibling ?? row.previousElementSibling ?? row.parentElement;
  if (row.contains(document.activeElement)) goOnAt(near);
}

/** Closes the keyboard. Any other control is where the customer goes on when the page is still the same. */
export function leaveField(): void {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement.matches("input, textarea")) activeElement.blur();
}

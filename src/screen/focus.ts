import { find, type Ref } from "./elements.ts";

/** Moves the focus to an element, so that the keyboard and screen readers go on from there. Doesn't scroll. */
export function moveFocusTo(ref: Ref): void {
  const [place] = find(ref);
  if (!place) return;
  if (place.tabIndex < 0) place.tabIndex = -1;
  place.focus({ preventScroll: true });
}

/** Moves the focus to the neighbour of a row that is about to be removed, if the row has it. */
export function moveFocusOffRow(row: Element): void {
  const near = row.nextElementSibling ?? row.previousElementSibling ?? row.parentElement;
  if (row.contains(document.activeElement)) moveFocusTo(near);
}

/** Takes the focus from a text field, which closes the keyboard. Other controls keep it. */
export function leaveTextField(): void {
  const { activeElement } = document;
  if (activeElement instanceof HTMLElement && activeElement.matches("input, textarea")) activeElement.blur();
}

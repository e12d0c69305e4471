import { find, type SelectorOrElement } from "../elements.ts";

/** Ticks or unticks a check box or radio button, without raising an event. */
export function tick(box: SelectorOrElement, on: boolean): void {
  for (const el of findInputs(box)) el.checked = on;
}

/** Enables or disables an `input`. Does nothing for other elements, such as buttons. */
export function enable(input: SelectorOrElement, on: boolean): void {
  for (const el of findInputs(input)) el.disabled = !on;
}

export const isTicked = (box: SelectorOrElement): boolean => findInputs(box).some(({ checked }) => checked);

/** If the box for the terms isn't ticked, scrolls to it and returns `message`. Returns undefined if it is ticked. */
export function termsProblem(box: SelectorOrElement, message: string): string | undefined {
  if (isTicked(box)) return undefined;
  for (const el of findInputs(box)) (el.closest("label") ?? el).scrollIntoView({ block: "center" });
  return message;
}

const findInputs = (elements: SelectorOrElement): HTMLInputElement[] =>
  find(elements).filter((el) => el instanceof HTMLInputElement);

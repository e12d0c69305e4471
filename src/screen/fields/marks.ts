import { find, type Ref } from "../elements.ts";

/** Ticks or unticks a check box or a radio button, without a change event. */
export function tick(ref: Ref, on: boolean): void {
  for (const el of inputs(ref)) el.checked = on;
}

export function enable(ref: Ref, on: boolean): void {
  for (const el of inputs(ref)) el.disabled = !on;
}

export const isTicked = (ref: Ref): boolean => inputs(ref).some(({ checked }) => checked);

/** The text, unless the customer has agreed to the terms at this box: the box then comes into view, however far down it stands. */
export function unlessAgreed(ref: Ref, text: string): string | undefined {
  if (isTicked(ref)) return undefined;
  for (const el of inputs(ref)) (el.closest("label") ?? el).scrollIntoView({ block: "center" });
  return text;
}

const inputs = (ref: Ref): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

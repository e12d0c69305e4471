import { find, type Ref } from "../elements.ts";

/** Ticks or unticks a check box or radio button, without raising an event. */
export function tick(ref: Ref, on: boolean): void {
  for (const el of inputs(ref)) el.checked = on;
}

/** Enables or disables a field. */
export function enable(ref: Ref, on: boolean): void {
  for (const el of inputs(ref)) el.disabled = !on;
}

/** True when a check box or radio button is ticked. */
export const isTicked = (ref: Ref): boolean => inputs(ref).some(({ checked }) => checked);

/** Returns `text` if the customer hasn't ticked the box for the terms, and scrolls to the box. Returns undefined if they have. */
export function findTermsProblem(ref: Ref, text: string): string | undefined {
  if (isTicked(ref)) return undefined;
  for (const el of inputs(ref)) (el.closest("label") ?? el).scrollIntoView({ block: "center" });
  return text;
}

const inputs = (ref: Ref): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

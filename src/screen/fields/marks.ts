import { switchBox } from "../../platform/widgets/switchBox.ts";
import { tickBox } from "../../platform/widgets/tickBox.ts";
import { find, type Ref } from "../elements.ts";

/** Gives check boxes and radio buttons their widget, once. */
export function prepareBoxes(ref: Ref): void {
  for (const el of notBound(ref)) tickBox(el);
}

/** Gives switches their widget, once. */
export function prepareSwitches(ref: Ref): void {
  for (const el of notBound(ref)) switchBox(el);
}

/** Ticks, unticks, enables or disables a box: one or two of these. */
export function setStatusInput(ref: Ref, first: Status = "uncheck", second?: Status): void {
  for (const el of inputs(ref)) {
    for (const status of [first, second]) {
      if (status === "check" || status === "uncheck") tickBox(el).show(status === "check");
      if (status === "enable" || status === "disable") tickBox(el).enable(status === "enable");
    }
  }
}

export const isTicked = (ref: Ref): boolean => inputs(ref).some(({ checked }) => checked);

/** The text, unless the customer has agreed to the terms at this box: the box then comes into view, however far down it stands. */
export function unlessAgreed(ref: Ref, text: string): string | undefined {
  if (isTicked(ref)) return undefined;
  for (const el of inputs(ref)) (el.closest("label") ?? el).scrollIntoView({ block: "center" });
  return text;
}

type Status = "check" | "uncheck" | "enable" | "disable";

const inputs = (ref: Ref): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

/** The inputs that have no widget yet. From now on they count as having one. */
function notBound(ref: Ref): HTMLInputElement[] {
  const fresh = inputs(ref).filter((el) => !el.classList.contains("binded"));
  for (const el of fresh) el.classList.add("binded");
  return fresh;
}

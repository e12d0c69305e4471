import { find } from "../../../screen/elements.ts";

/** Whether the customer has agreed to the terms beside a box. */
export function isTicked(id: string): boolean {
  const [box] = find(`#${id}`);
  return box instanceof HTMLInputElement && box.checked;
}

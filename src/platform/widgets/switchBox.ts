import { oncePerElement } from "./oncePerElement.ts";
import { tickBox } from "./tickBox.ts";

/** A check box drawn as an on/off switch. */
export const switchBox = oncePerElement((el: HTMLInputElement) => {
  const box = tickBox(el);
  el.setAttribute("role", "switch");

  return {
    get: (): boolean => el.checked,
    /** Raises the change event when the state changes, unless `silent`. */
    set(on: boolean, silent = false): void {
      const changes = el.checked !== on;
      box.show(on);
      if (changes && !silent) el.dispatchEvent(new Event("change", { bubbles: true }));
    },
    enable: box.enable,
  };
});

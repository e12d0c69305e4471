import { oncePerElement } from "./oncePerElement.ts";

/** A native select. Its parent carries the class `disabled`, and `empty` while no choice with a value is made. */
export const selectMenu = oncePerElement((el: HTMLSelectElement) => {
  const refresh = () => {
    el.parentElement?.classList.toggle("disabled", el.disabled);
    el.parentElement?.classList.toggle("empty", !el.value);
  };
  el.addEventListener("change", refresh);
  refresh();

  return {
    /** To be called after code has changed the choice, the options or the lock. */
    refresh,
  };
});

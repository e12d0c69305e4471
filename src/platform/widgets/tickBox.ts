import { oncePerElement } from "./oncePerElement.ts";

/** A check box or radio button. The style sheet draws it by the classes `checked` and `disabled` of its parent. */
export const tickBox = oncePerElement((el: HTMLInputElement) => {
  el.addEventListener("change", () => markGroup(el));
  markGroup(el);

  return {
    /** Ticks or unticks it without a change event. */
    show(on: boolean): void {
      el.checked = on;
      markGroup(el);
    },
    enable(on: boolean): void {
      el.disabled = !on;
      mark(el);
    },
  };
});

/** A radio button that is ticked unticks the others of its name, and the browser tells them nothing. */
function markGroup(el: HTMLInputElement): void {
  mark(el);
  if (el.type !== "radio" || !el.name) return;
  for (const other of document.getElementsByName(el.name)) {
    if (other instanceof HTMLInputElement && other.type === "radio") mark(other);
  }
}

function mark(el: HTMLInputElement): void {
  el.parentElement?.classList.toggle("checked", el.checked);
  el.parentElement?.classList.toggle("disabled", el.disabled);
}

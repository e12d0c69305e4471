import { find, findIn, type SelectorOrElement } from "../../screen/elements.ts";
import { enable, tick } from "../../screen/fields/checkBoxes.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Ticks, unticks, enables or disables checkboxes. Without a status, unticks them. */
export function setStatusInput(ref: SelectorOrElement, first: Status = "uncheck", second?: Status): void {
  for (const status of [first, second]) {
    if (status === "check" || status === "uncheck") tick(ref, status === "check");
    if (status === "enable" || status === "disable") enable(ref, status === "enable");
  }
  iCheckApply(ref);
}

type Status = "check" | "uncheck" | "enable" | "disable";

/** Gives the elements around checkboxes the classes "checked" and "disabled" whenever the checkboxes are ticked or disabled. */
export function iCheckApply(ref: SelectorOrElement): void {
  for (const box of inputs(ref)) {
    box.classList.add("binded");
    box.addEventListener("change", markParents);
  }
  markParents();
}

/** Makes checkboxes switches for screen readers, and does what `iCheckApply` does. */
export function asSwitchApply(ref: SelectorOrElement): void {
  for (const box of inputs(ref)) box.setAttribute("role", "switch");
  iCheckApply(ref);
}

/** Hides the back and help icons in a page's header after half a second. Any flag other than "HIDDEN" shows them again. */
export function hiddenIconHeader(flag = "HIDDEN", pageId = "#resultPage"): void {
  const icons = findIn(pageId, ".ic-back, .ic_alert");
  setTimeout(() => {
    for (const icon of icons) icon.style.visibility = flag === "HIDDEN" ? "hidden" : "visible";
  }, 500);
}

/** Gives a field the class "text-back" if it has a value now, else removes the class. */
export const setOpacity = (el: HTMLInputElement): void => void el.classList.toggle("text-back", el.value !== "");

/** Sets the placeholder that date fields show while they are empty. */
export function setPlaceHolderInputDate(ref: SelectorOrElement, text?: string): void {
  for (const el of inputs(ref)) {
    el.placeholder = el.dataset.placeholder = text || say("chọn ngày", "choose a date");
    el.addEventListener("change", keepPlaceholder);
  }
}

/** Gives a page's bottom buttons the class "disable-btn" as long as a field with the class "checkDisableBtn" is empty. */
export function enableBtn(pageId: string): void {
  const required = inputs(findIn(pageId, ".checkDisableBtn"));
  const check = () => {
    const isIncomplete = required.some(({ value }) => value === "");
    for (const button of findIn(pageId, ".fix-bottom :is(a, button)")) button.classList.toggle("disable-btn", isIncomplete);
  };
  check();
  bindEvent(required, "input", check);
  bindEvent(required, "change", check);
}

const inputs = (ref: SelectorOrElement): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

/** Updates the classes around all boxes of `iCheckApply`, as ticking a radio button unticks others without an event. */
export function markParents(): void {
  for (const { parentElement: parent, checked, disabled } of inputs("input.binded")) {
    parent?.classList.toggle("checked", checked);
    parent?.classList.toggle("disabled", disabled);
  }
}

function keepPlaceholder({ currentTarget: el }: Event): void {
  if (!(el instanceof HTMLInputElement)) return;
  el.classList.toggle("a-width", el.value !== "");
  el.placeholder = el.value === "" ? (el.dataset.placeholder ?? "") : "";
}

import { find, findIn, type Ref } from "../../screen/elements.ts";
import { enable, tick } from "../../screen/fields/checkBoxes.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Ticks, unticks, enables or disables checkboxes. The second status is for doing two of these at once. */
export function setStatusInput(ref: Ref, first: Status = "uncheck", second?: Status): void {
  for (const status of [first, second]) {
    if (status === "check" || status === "uncheck") tick(ref, status === "check");
    if (status === "enable" || status === "disable") enable(ref, status === "enable");
  }
  iCheckApply(ref);
}

type Status = "check" | "uncheck" | "enable" | "disable";

/** Makes the elements around checkboxes have the classes "checked" and "disabled" from now on, whenever these are true. */
export function iCheckApply(ref: Ref): void {
  for (const box of inputs(ref)) {
    box.classList.add("binded");
    box.addEventListener("change", markParents);
  }
  markParents();
}

/** Makes checkboxes count as switches, and the elements around them have the classes "checked" and "disabled". */
export function asSwitchApply(ref: Ref): void {
  for (const box of inputs(ref)) box.setAttribute("role", "switch");
  iCheckApply(ref);
}

/** Hides the back and help icons in a page's header after half a second. With any flag other than "HIDDEN" it shows them again. */
export function hiddenIconHeader(flag = "HIDDEN", pageId = "#resultPage"): void {
  const icons = findIn(pageId, ".ic-back, .ic_alert");
  setTimeout(() => {
    for (const icon of icons) icon.style.visibility = flag === "HIDDEN" ? "hidden" : "visible";
  }, 500);
}

/** Gives a field the class "text-back" while it has a value. */
export const setOpacity = (el: HTMLInputElement): void => void el.classList.toggle("text-back", el.value !== "");

/** Sets the placeholder of date fields. It is removed while a field has a date. */
export function setPlaceHolderInputDate(ref: Ref, text?: string): void {
  for (const el of inputs(ref)) {
    el.placeholder = el.dataset.placeholder = text || say("chọn ngày", "choose a date");
    el.addEventListener("change", keepPlaceholder);
  }
}

/** Gives a page's bottom buttons the class "disable-btn" as long as one of its required fields is empty. */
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

const inputs = (ref: Ref): HTMLInputElement[] => find(ref).filter((el) => el instanceof HTMLInputElement);

/** Updates the classes around all checkboxes and radio buttons: ticking one radio button unticks others without an event. */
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

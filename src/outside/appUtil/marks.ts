import { find, findIn, type Ref } from "../../screen/elements.ts";
import { enable, tick } from "../../screen/fields/marks.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Ticks, unticks, enables or disables a box: one or two of these. */
export function setStatusInput(ref: Ref, first: Status = "uncheck", second?: Status): void {
  for (const status of [first, second]) {
    if (status === "check" || status === "uncheck") tick(ref, status === "check");
    if (status === "enable" || status === "disable") enable(ref, status === "enable");
  }
  iCheckApply(ref);
}

type Status = "check" | "uncheck" | "enable" | "disable";

/** From now on the parents of these boxes say by their classes what is ticked and what is disabled. */
export function iCheckApply(ref: Ref): void {
  for (const box of inputs(ref)) {
    box.classList.add("binded");
    box.addEventListener("change", markParents);
  }
  markParents();
}

export function asSwitchApply(ref: Ref): void {
  for (const box of inputs(ref)) box.setAttribute("role", "switch");
  iCheckApply(ref);
}

/** Takes the back and help icons out of a page's header, or gives them back with any other flag than "HIDDEN". */
export function hiddenIconHeader(flag = "HIDDEN", pageId = "#resultPage"): void {
  const icons = findIn(pageId, ".ic-back, .ic_alert");
  setTimeout(() => {
    for (const icon of icons) icon.style.visibility = flag === "HIDDEN" ? "hidden" : "visible";
  }, 500);
}

/** Marks a field that holds something. */
export const setOpacity = (el: HTMLInputElement): void => void el.classList.toggle("text-back", el.value !== "");

/** The placeholder of a date field, which goes while the field holds a date. */
export function setPlaceHolderInputDate(ref: Ref, text?: string): void {
  for (const el of inputs(ref)) {
    el.placeholder = el.dataset.placeholder = text || say("chọn ngày", "choose a date");
    el.addEventListener("change", keepPlaceholder);
  }
}

/** Keeps a page's bottom buttons disabled while any of its required fields is empty. */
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

/** Of all boxes: a radio button that is ticked unticks others, and the browser tells them nothing. */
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

import { find, findIn, type Ref } from "../../screen/elements.ts";
import { hideIcons } from "../../screen/pages/header.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import { say } from "../../texts/texts.ts";

/** Takes the back and help icons out of a page's header, or gives them back with any other flag than "HIDDEN". */
export function hiddenIconHeader(flag = "HIDDEN", pageId = "#resultPage"): void {
  if (flag === "HIDDEN") return hideIcons(pageId);
  setTimeout(() => {
    for (const icon of findIn(pageId, ".ic-back, .ic_alert")) {
      icon.inert = false;
      icon.style.opacity = "1";
    }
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

function keepPlaceholder({ currentTarget: el }: Event): void {
  if (!(el instanceof HTMLInputElement)) return;
  el.classList.toggle("a-width", el.value !== "");
  el.placeholder = el.value === "" ? (el.dataset.placeholder ?? "") : "";
}

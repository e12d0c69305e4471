import { log } from "../../core/log.ts";
import { joinHtml, type SafeHtml, safe, setHtml, text, toPlainText } from "../../core/markup.ts";
import { escapeText, isArray, isEmptyText, unescapeText } from "../../core/values.ts";
import { isAndroid } from "../../native/device.ts";
import { openKeyboard } from "../../native/keyboard.ts";
import { makeAmountInput } from "../../platform/widgets/amountInput.ts";
import { find, type SelectorOrElement } from "../elements.ts";

/** Returns the value of a field, without spaces around it. Returns "" if there is no such field. */
export function readField(field: SelectorOrElement): string {
  const [el] = find(field);
  return el && "value" in el ? String(el.value).trim() : "";
}

/** Returns the value of a field as the bank takes it: an amount as plain digits, any other text with &, <, >, " and ' as entities. */
export function readFieldForBank(field: SelectorOrElement): string {
  const [el] = find(field);
  return el?.matches(amount.fits) ? String(readAmountField(el) || "") : escapeText(unescapeText(readField(el)));
}

/** Returns the amount in a field, in đồng. An empty field counts as 0. */
export function readAmountField(field: SelectorOrElement): number {
  const [el] = find(field);
  return el instanceof HTMLInputElement ? Number(amountField(el).get()) : 0;
}

/** Writes a value into an element, as text unless it's `SafeHtml`. Raises no event. Use `tick` for check boxes, `showPicture` for `img`. */
export function writeValue(element: SelectorOrElement, value: unknown | SafeHtml): void {
  for (const el of find(element)) {
    kindOf(el).write(el, isEmptyText(value) ? "" : value);
    // The value isn't logged, as it may be a password or an OTP
    log("[SET VALUE] ", el.id);
  }
}

/** Empties a field or the content of another element, or unticks a box. Raises no event. */
export function clearElement(element: SelectorOrElement): void {
  for (const el of find(element)) kindOf(el).clear(el);
}

/** Empties a text field and raises its "input" event. The clear icons beside the fields call it. */
export function clearText(inputId: string): void {
  log("Clear value of ", inputId);
  const id = `#${inputId.replace("#", "")}`;
  clearElement(id);
  for (const el of find(id)) el.dispatchEvent(new Event("input", { bubbles: true }));
}

/** Moves the focus to a field. On Android, where that isn't enough, also opens the keyboard. */
export function focusInput(field: SelectorOrElement): void {
  find(field)[0]?.focus();
  if (isAndroid()) openKeyboard();
}

/** Turns an input into a field for amounts. Returns functions to read and write the amount. */
export const amountField = (el: HTMLInputElement) =>
  // The class `autoNumber` allows up to 10 digits, any other 12
  makeAmountInput(el, el.classList.contains("autoNumber") ? 9_999_999_999 : 999_999_999_999);

/** How to write and clear the elements that match the selector `fits`. */
interface Kind<E extends HTMLElement = HTMLElement> {
  fits: string;
  write(el: E, value: unknown): void;
  clear(el: E): void;
}

const textField: Kind<HTMLInputElement | HTMLTextAreaElement> = {
  fits: "input, textarea",
  write(el, value) {
    el.value = toPlainText(text(value).html);
  },
  clear(el) {
    el.value = "";
  },
};

const box: Kind<HTMLInputElement> = {
  ...textField,
  fits: "input[type=radio], input[type=checkbox]",
  write(el) {
    el.checked = true;
  },
  clear(el) {
    el.checked = false;
  },
};

const toggle: Kind<HTMLInputElement> = {
  ...box,
  fits: "input[data-type=asswitch]",
  write(el, value) {
    el.checked = [true, "true", "on", "check", 1, "1"].includes(value as string);
  },
};

const select: Kind<HTMLSelectElement> = {
  fits: "select",
  write(el, value) {
    el.value = String(value);
  },
  clear: (el) => select.write(el, "0"),
};

const amount: Kind<HTMLInputElement> = {
  ...textField,
  fits: "input.autoNumber, input.autoNumber1",
  write: (el, value) => amountField(el).set(value),
  clear: (el) => amountField(el).set(""),
};

const block: Kind = {
  fits: "*",
  write: (el, value) => setHtml(el, text(value)),
  clear: (el) => el.replaceChildren(),
};

const image: Kind<HTMLImageElement> = {
  ...block,
  fits: "img",
  write(el, value) {
    el.src = String(value);
  },
};

const list: Kind = {
  ...block,
  fits: "ul",
  write: (el, value) => setHtml(el, isArray(value) ? joinHtml(...value.map((item) => safe`<li>${item}</li>`)) : text(value)),
};

/** The first kind that fits an element is used. */
const KINDS: Kind[] = [toggle, box, select, amount, textField, image, list];

const kindOf = (el: HTMLElement): Kind => KINDS.find(({ fits }) => el.matches(fits)) ?? block;

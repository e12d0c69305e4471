import { log } from "../../core/log.ts";
import { join, type Safe, safe, setHtml, text, toPlainText } from "../../core/markup.ts";
import { escapeText, isArray, isEmptyStr, unEscape } from "../../core/values.ts";
import { isAndroid } from "../../native/device.ts";
import { showKeyBoard } from "../../native/keyboard.ts";
import { amountInput } from "../../platform/widgets/amountInput.ts";
import { find, type Ref } from "../elements.ts";

/** Returns the value of a field without the spaces around it. "" if there is no such field. */
export function readField(ref: Ref): string {
  const [el] = find(ref);
  return el && "value" in el ? String(el.value).trim() : "";
}

/** Returns the value of a field as the bank takes it: an amount as plain digits, any other text with &, <, >, " and ' as entities. */
export function readFieldForBank(ref: Ref): string {
  const [el] = find(ref);
  return el?.matches(amount.fits) ? String(readAmountField(el) || "") : escapeText(unEscape(readField(el)));
}

/** Returns the amount in a field, in đồng. An empty field counts as 0. */
export function readAmountField(ref: Ref): number {
  const [el] = find(ref);
  return el instanceof HTMLInputElement ? Number(amountField(el).get()) : 0;
}

/**
 * Writes a value into a field or any other element, without raising an event. Elements show it as plain text, unless it is `Safe` HTML. A
 * check box or radio button is ticked by any value, even false: use `tick`.
 */
export function setValueElement(ref: Ref, value: unknown | Safe): void {
  for (const el of find(ref)) {
    kindOf(el).write(el, isEmptyStr(value) ? "" : value);
    // The value isn't logged, as it may be a password or an OTP
    log("[SET VALUE] ", el.id);
  }
}

/** Empties a field or any other element, and unticks a box. Raises no event. */
export function clearElement(ref: Ref): void {
  for (const el of find(ref)) kindOf(el).clear(el);
}

/** Empties a text field and raises its "input" event. The clear icons beside the fields call it. */
export function clearText(inputId: string): void {
  log("Clear value of ", inputId);
  const id = `#${inputId.replace("#", "")}`;
  clearElement(id);
  for (const el of find(id)) el.dispatchEvent(new Event("input", { bubbles: true }));
}

/** Moves the focus to a field, and opens the keyboard on Android. */
export function focus(ref: Ref): void {
  find(ref)[0]?.focus();
  if (isAndroid()) showKeyBoard();
}

/** Turns an input into a field for amounts. The class `autoNumber` allows up to 10 digits, any other 12. */
export const amountField = (el: HTMLInputElement) =>
  amountInput(el, el.classList.contains("autoNumber") ? 9_999_999_999 : 999_999_999_999);

/** How to write and clear one kind of element. */
interface Kind<E extends HTMLElement = HTMLElement> {
  /** The selector for elements of this kind. */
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
  write: (el, value) => setHtml(el, isArray(value) ? join(...value.map((item) => safe`<li>${item}</li>`)) : text(value)),
};

/** The kinds in the order in which they are tried: the first that fits is used. */
const KINDS: Kind[] = [toggle, box, select, amount, textField, image, list];

const kindOf = (el: HTMLElement): Kind => KINDS.find(({ fits }) => el.matches(fits)) ?? block;

import { log } from "../../core/log.ts";
import { dropMarkup, join, type Safe, safe, setHtml, text } from "../../core/markup.ts";
import { escapeText, isArray, isEmptyStr, unEscape } from "../../core/values.ts";
import { isAndroid } from "../../native/device.ts";
import { showKeyBoard } from "../../native/keyboard.ts";
import { amountInput } from "../../platform/widgets/amountInput.ts";
import { find, type Ref } from "../elements.ts";

/** What stands in a field as it was typed or chosen, without the spaces around it. */
export function typedIn(ref: Ref): string {
  const [el] = find(ref);
  return el && "value" in el ? String(el.value).trim() : "";
}

/** The same as the bank takes it: the five markup characters as entities, an amount in plain digits. */
export function textOn(ref: Ref): string {
  const [el] = find(ref);
  return el?.matches(amount.fits) ? String(amountOn(el) || "") : escapeText(unEscape(typedIn(el)));
}

/** What stands in an amount field, in đồng: 0 when it is empty. */
export function amountOn(ref: Ref): number {
  const [el] = find(ref);
  return el instanceof HTMLInputElement ? Number(amountField(el).get()) : 0;
}

/** Writes a field by its kind, without an event; any other element shows the value as text, or as markup when it is `Safe`. */
export function setValueElement(ref: Ref, value: unknown | Safe): void {
  for (const el of find(ref)) {
    kindOf(el).write(el, isEmptyStr(value) ? "" : value);
    // Never the value: it may be a password or an OTP
    log("[SET VALUE] ", el.id);
  }
}

export function clearElement(ref: Ref): void {
  for (const el of find(ref)) kindOf(el).clear(el);
}

/** The clear icon beside a text field. What follows the typing follows this too. */
export function clearText(inputId: string): void {
  log("Clear value of ", inputId);
  const id = `#${inputId.replace("#", "")}`;
  clearElement(id);
  for (const el of find(id)) el.dispatchEvent(new Event("input", { bubbles: true }));
}

export function focus(ref: Ref): void {
  find(ref)[0]?.focus();
  if (isAndroid()) showKeyBoard();
}

/** The amount widget of a money field. The class says how much the field takes. */
export const amountField = (el: HTMLInputElement) =>
  amountInput(el, el.classList.contains("autoNumber") ? 9_999_999_999 : 999_999_999_999);

interface Kind<E extends HTMLElement = HTMLElement> {
  fits: string;
  write(el: E, value: unknown): void;
  clear(el: E): void;
}

const textField: Kind<HTMLInputElement | HTMLTextAreaElement> = {
  fits: "input, textarea",
  write(el, value) {
    el.value = dropMarkup(text(value).html);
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

/** The first kind that fits decides. */
const KINDS: Kind[] = [toggle, box, select, amount, textField, image, list];

const kindOf = (el: HTMLElement): Kind => KINDS.find(({ fits }) => el.matches(fits)) ?? block;

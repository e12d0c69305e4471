import { log } from "../../core/log.ts";
import { type SafeHtml, setHtml, text } from "../../core/markup.ts";
import { escapeText, unescapeText } from "../../core/values.ts";
import { find, findIn, type SelectorOrElement } from "../../screen/elements.ts";
import * as fields from "../../screen/fields/fields.ts";
import { markParents } from "../appUtil/inputs.ts";
import { markFlipSwitch } from "../moduleViews.ts";

type Value = string | number | boolean | undefined;

/** Returns the value of a field, an `attribute` of a text field, or the markup of another element. Escapes texts for the bank. */
export function getValueElement(ref: SelectorOrElement, attribute?: string): Value {
  const [el] = find(ref);
  // A list with pictures has its value in a hidden field of its own
  const [chosen = el] = el?.matches(".dd-container") ? findIn(el, ".dd-selected-value") : [];
  log("[GET VALUE] ", chosen?.id);
  const value = chosen && read(chosen, attribute);
  return typeof value === "string" ? escapeText(unescapeText(value)) : value;
}

function read(el: HTMLElement, attribute?: string): Value {
  if (isSwitch(el)) return el.checked;
  if (el.matches("select, input:is([type=radio], [type=checkbox])")) return fields.readField(el);
  if (el.matches("input:is(.autoNumber, .autoNumber1)")) return fields.readFieldForBank(el) || 0;
  if (!el.matches("input, textarea")) return el.innerHTML;
  return attribute ? (el.getAttribute(attribute) ?? undefined) : fields.readField(el);
}

/**
 * Writes a value into a field of any kind. A switch that changes also raises its change event, unless `trigger` is false. Of a flip switch,
 * only the look changes, and the value stays.
 */
export function setValueElement(ref: SelectorOrElement, value: unknown, trigger = true): void {
  for (const el of find(ref)) {
    const before = isSwitch(el) && el.checked;
    if (el.matches("[data-role=flipswitch]")) markFlipSwitch(el, [true, "true", "on"].includes(value as string));
    else fields.writeValue(el, value);
    if (trigger && isSwitch(el) && el.checked !== before) el.dispatchEvent(new Event("change", { bubbles: true }));
  }
  markParents();
}

/** Empties a field of any kind, and updates the classes of the element around a checkbox. */
export function clearElement(ref: SelectorOrElement): void {
  fields.clearElement(ref);
  markParents();
}

const isSwitch = (el: HTMLElement): el is HTMLInputElement => el.matches("input[data-type=asswitch]");

/** Locks fields, so that the customer can't change them. */
export const setReadOnly = (ref: SelectorOrElement): void => lock(ref, true);
/** Unlocks fields that `setReadOnly` has locked. */
export const setActive = (ref: SelectorOrElement): void => lock(ref, false);

/** Locks fields of any kind, so that the customer can't change them, or unlocks them. */
function lock(ref: SelectorOrElement, locked: boolean): void {
  for (const el of find(ref)) {
    if (el instanceof HTMLSelectElement) lockSelect(el, locked);
    else if (el instanceof HTMLInputElement || el instanceof HTMLTextAreaElement) lockField(el, locked);
    else if (el.matches(".dd-container")) el.inert = locked;
    else log(locked ? "Can not set readonly" : "Can not set active");
  }
  markParents();
}

function lockSelect(el: HTMLSelectElement, locked: boolean): void {
  el.disabled = locked;
  const label = el.previousElementSibling;
  if (label?.matches("span")) label.toggleAttribute("disabled", locked);
}

function lockField(el: HTMLInputElement | HTMLTextAreaElement, locked: boolean): void {
  el.readOnly = locked;
  if (isSwitch(el)) el.disabled = locked;
  // Date fields are always read-only, so a locked one needs a mark of its own
  if (el.dataset.type !== "date") return;
  if (locked) el.dataset.disabled = "true";
  else delete el.dataset.disabled;
}

/** Writes a text into the `span` of a button. Without a label, the text is "unknown". */
export function changeButtonLabel(ref: SelectorOrElement, label?: string | SafeHtml): void {
  if (!ref) log("changeButtonLabel: id not defined.");
  for (const span of findIn(ref || [], "span")) setHtml(span, text(label || "unknown"));
}

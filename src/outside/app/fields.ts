import { log } from "../../core/log.ts";
import { type Safe, setHtml, text } from "../../core/markup.ts";
import { escapeText, unEscape } from "../../core/values.ts";
import { find, findIn, type Ref } from "../../screen/elements.ts";
import * as fields from "../../screen/fields/fields.ts";
import { markParents } from "../appUtil/marks.ts";
import { markFlipSwitch } from "../spareMarks.ts";

type Value = string | number | boolean | undefined;

/**
 * Returns the value of a field, or the markup of any other element. In texts, characters such as "<" are escaped, as the bank expects them.
 * With `attribute`, returns that attribute of a text field: pickers keep the chosen code in "value" and show its label in the field.
 */
export function getValueElement(ref: Ref, attribute?: string): Value {
  const [el] = find(ref);
  // A list with pictures has its value in a hidden field of its own
  const [chosen = el] = el?.matches(".dd-container") ? findIn(el, ".dd-selected-value") : [];
  log("[GET VALUE] ", chosen?.id);
  const value = chosen && read(chosen, attribute);
  return typeof value === "string" ? escapeText(unEscape(value)) : value;
}

function read(el: HTMLElement, attribute?: string): Value {
  if (isSwitch(el)) return el.checked;
  if (el.matches("select, input:is([type=radio], [type=checkbox])")) return fields.readField(el);
  if (el.matches("input:is(.autoNumber, .autoNumber1)")) return fields.readFieldForBank(el) || 0;
  if (!el.matches("input, textarea")) return el.innerHTML;
  return attribute ? (el.getAttribute(attribute) ?? undefined) : fields.readField(el);
}

/** Writes a value into a field of any kind. If that changes a switch, its change event is raised, unless `trigger` is false. */
export function setValueElement(ref: Ref, value: unknown, trigger = true): void {
  for (const el of find(ref)) {
    const was = isSwitch(el) && el.checked;
    if (el.matches("[data-role=flipswitch]")) markFlipSwitch(el, [true, "true", "on"].includes(value as string));
    else fields.setValueElement(el, value);
    if (trigger && isSwitch(el) && el.checked !== was) el.dispatchEvent(new Event("change", { bubbles: true }));
  }
  markParents();
}

/** Empties a field of any kind, and updates the classes of the element around a checkbox. */
export function clearElement(ref: Ref): void {
  fields.clearElement(ref);
  markParents();
}

const isSwitch = (el: HTMLElement): el is HTMLInputElement => el.matches("input[data-type=asswitch]");

/** Locks fields, so that the customer can't change them. */
export const setReadOnly = (ref: Ref): void => lock(ref, true);
/** Unlocks fields that `setReadOnly` has locked. */
export const setActive = (ref: Ref): void => lock(ref, false);

/** Locks fields of any kind, so that the customer can't change them, or unlocks them. */
function lock(ref: Ref, locked: boolean): void {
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

/** Changes the text of a button. Without a label it becomes "unknown". */
export function changeButtonLabel(ref: Ref, label?: string | Safe): void {
  if (!ref) log("changeButtonLabel: id not defined.");
  for (const span of findIn(ref || [], "span")) setHtml(span, text(label || "unknown"));
}

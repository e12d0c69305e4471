import { log } from "../../core/log.ts";
import { type Safe, setHtml, text } from "../../core/markup.ts";
import { escapeText, unEscape } from "../../core/values.ts";
import { find, findIn, type Ref } from "../../screen/elements.ts";
import * as fields from "../../screen/fields/fields.ts";
import { markParents } from "../appUtil/marks.ts";
import { markFlipSwitch } from "../spareMarks.ts";

type Value = string | number | boolean | undefined;

/**
 * The value of a field, by its kind; of any other element its markup. Texts come with the five markup characters as
 * entities, as the back end takes them. `attribute` reads that attribute of a text field instead: pickers keep the chosen
 * code in "value", beside the label that the field shows.
 */
export function getValueElement(ref: Ref, attribute?: string): Value {
  const [el] = find(ref);
  // A list with pictures keeps what is chosen in a field of its own
  const [chosen = el] = el?.matches(".dd-container") ? findIn(el, ".dd-selected-value") : [];
  log("[GET VALUE] ", chosen?.id);
  const value = chosen && read(chosen, attribute);
  return typeof value === "string" ? escapeText(unEscape(value)) : value;
}

function read(el: HTMLElement, attribute?: string): Value {
  if (isSwitch(el)) return el.checked;
  if (el.matches("select, input:is([type=radio], [type=checkbox])")) return fields.typedIn(el);
  if (el.matches("input:is(.autoNumber, .autoNumber1)")) return fields.textOn(el) || 0;
  if (!el.matches("input, textarea")) return el.innerHTML;
  return attribute ? (el.getAttribute(attribute) ?? undefined) : fields.typedIn(el);
}

/** Writes a field by its kind. A switch that changes raises its change event, unless `trigger` is false. */
export function setValueElement(ref: Ref, value: unknown, trigger = true): void {
  for (const el of find(ref)) {
    const was = isSwitch(el) && el.checked;
    if (el.matches("[data-role=flipswitch]")) markFlipSwitch(el, [true, "true", "on"].includes(value as string));
    else fields.setValueElement(el, value);
    if (trigger && isSwitch(el) && el.checked !== was) el.dispatchEvent(new Event("change", { bubbles: true }));
  }
  markParents();
}

export function clearElement(ref: Ref): void {
  fields.clearElement(ref);
  markParents();
}

const isSwitch = (el: HTMLElement): el is HTMLInputElement => el.matches("input[data-type=asswitch]");

export const setReadOnly = (ref: Ref): void => lock(ref, true);
export const setActive = (ref: Ref): void => lock(ref, false);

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
  // Date fields are read-only in any case
  if (el.dataset.type !== "date") return;
  if (locked) el.dataset.disabled = "true";
  else delete el.dataset.disabled;
}

export function changeButtonLabel(ref: Ref, label?: string | Safe): void {
  if (!ref) log("changeButtonLabel: id not defined.");
  for (const span of findIn(ref || [], "span")) setHtml(span, text(label || "unknown"));
}

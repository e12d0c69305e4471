import { log } from "../../core/log.ts";
import { type Safe, setHtml, text } from "../../core/markup.ts";
import { switchBox } from "../../platform/widgets/switchBox.ts";
import { find, findIn, type Ref } from "../../screen/elements.ts";
import * as fields from "../../screen/fields/fields.ts";

export function getValueElement(ref: Ref, attribute?: string) {
  const [el] = find(ref);
  // A list with pictures keeps what is chosen in a field of its own
  const [chosen] = el?.matches(".dd-container") ? findIn(el, ".dd-selected-value") : [];
  return fields.getValueElement(chosen ?? el, attribute);
}

export const setReadOnly = (ref: Ref): void => lock(ref, true);
export const setActive = (ref: Ref): void => lock(ref, false);

function lock(ref: Ref, locked: boolean): void {
  for (const el of find(ref)) {
    if (el instanceof HTMLSelectElement) lockSelect(el, locked);
    else if (el instanceof HTMLInputElement || el instanceof HTMLTextAreaElement) lockField(el, locked);
    else if (el.matches(".dd-container")) el.inert = locked;
    else log(locked ? "Can not set readonly" : "Can not set active");
  }
}

function lockSelect(el: HTMLSelectElement, locked: boolean): void {
  el.disabled = locked;
  const label = el.previousElementSibling;
  if (label?.matches("span")) label.toggleAttribute("disabled", locked);
}

function lockField(el: HTMLInputElement | HTMLTextAreaElement, locked: boolean): void {
  el.readOnly = locked;
  if (el instanceof HTMLInputElement && el.dataset.type === "asswitch") switchBox(el).enable(!locked);
  // Date fields are read-only in any case
  if (el.dataset.type !== "date") return;
  if (locked) el.dataset.disabled = "true";
  else delete el.dataset.disabled;
}

export function changeButtonLabel(ref: Ref, label?: string | Safe): void {
  if (!ref) log("changeButtonLabel: id not defined.");
  for (const span of findIn(ref || [], "span")) setHtml(span, text(label || "unknown"));
}

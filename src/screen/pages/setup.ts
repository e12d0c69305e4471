import { log } from "../../core/log.ts";
import { findIn } from "../elements.ts";
import { amountField } from "../fields/fields.ts";
import { bindLinks } from "../taps/links.ts";
import { bindCalls } from "../taps/taps.ts";

/**
 * Turns the plain markup of a page, or of the whole document, into a working screen. May run again after fields or rows have
 * been added: what is set up already stays as it is.
 */
export function setUpPage(pageId?: string): void {
  log("[setUpPage]: ", pageId);
  bindLinks(pageId);
  for (const field of findIn(pageId, "input:is(.autoNumber, .autoNumber1)")) prepareAmount(field);
  for (const box of findIn(pageId, "input[data-type=asswitch]")) box.setAttribute("role", "switch");
  bindCalls(pageId);
}

function prepareAmount(field: HTMLElement): void {
  if (!(field instanceof HTMLInputElement)) return;
  field.type = "tel";
  field.maxLength = field.classList.contains("autoNumber") ? 17 : 21;
  amountField(field);
}

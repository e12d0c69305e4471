import { log } from "../../core/log.ts";
import { findIn } from "../elements.ts";
import { amountField } from "../fields/fields.ts";
import { asSwitchApply, iCheckApply } from "../fields/marks.ts";
import { setEventExternalLink } from "../taps/links.ts";
import { setEvalFnClick } from "../taps/taps.ts";
import { prepareSpareMarks } from "./spareMarks.ts";

/**
 * Turns the plain markup of a page, or of the whole document, into a working screen. May run again after fields or rows have
 * been added: what is set up already stays as it is.
 */
export function appCommonAfterPageInit(pageId?: string): void {
  log("[appCommonAfterPageInit]: ", pageId);
  setEventExternalLink(pageId);
  for (const field of findIn(pageId, "input:is(.autoNumber, .autoNumber1):not(.binded)")) prepareAmount(field);
  asSwitchApply(findIn(pageId, "input[data-type=asswitch]"));
  iCheckApply(findIn(pageId, "input:is([type=radio], [type=checkbox]):not([data-type=asswitch])"));
  prepareSpareMarks(pageId);
  setEvalFnClick(pageId);
}

function prepareAmount(field: HTMLElement): void {
  if (!(field instanceof HTMLInputElement)) return;
  field.type = "tel";
  field.maxLength = field.classList.contains("autoNumber") ? 17 : 21;
  amountField(field);
  field.classList.add("binded");
}

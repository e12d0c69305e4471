import { log } from "../../core/log.ts";
import { findIn, hide } from "../elements.ts";
import { amountField } from "../fields/fields.ts";
import { asSwitchApply, buildIconImage, iCheckApply, setClearEventButton, setEventSwipeDownUp } from "../fields/marks.ts";
import { setEventExternalLink, setEventOpenImagesInBrowser } from "../taps/links.ts";
import { bindClick, bindEvent, setEvalFnClick } from "../taps/taps.ts";

/**
 * Turns the plain markup of a page, or of the whole document, into a working screen. May run again after fields or rows have
 * been added: what is set up already stays as it is.
 */
export function appCommonAfterPageInit(pageId?: string): void {
  log("[appCommonAfterPageInit]: ", pageId);
  setEventSwipeDownUp(pageId);
  setEventExternalLink(pageId);
  setEventOpenImagesInBrowser(pageId);
  bindClick(findIn(pageId, ".makeCall"), callNumber);

  for (const field of findIn(pageId, "input:is(.autoNumber, .autoNumber1):not(.binded)")) prepareAmount(field);
  for (const select of findIn(pageId, "select[data-role=flipswitch]:not(.binded)")) buildFlipSwitch(select);
  asSwitchApply(findIn(pageId, "input[data-type=asswitch]"));
  iCheckApply(findIn(pageId, "input:is([type=radio], [type=checkbox]):not([data-type=asswitch])"));

  for (const bar of findIn(pageId, ".fix-bottom")) {
    bar.addEventListener("show", followBar);
    bar.addEventListener("hide", followBar);
  }
  buildIconImage(pageId);
  setEvalFnClick(pageId);
  setClearEventButton(pageId);
  for (const sheet of findIn(pageId, ".pp-bottom-page")) letClose(sheet, pageId);
}

function callNumber({ dataset }: HTMLElement): void {
  if (dataset.number?.startsWith("tel:")) location.href = dataset.number;
}

function prepareAmount(field: HTMLElement): void {
  if (!(field instanceof HTMLInputElement)) return;
  field.type = "tel";
  field.maxLength = field.classList.contains("autoNumber") ? 17 : 21;
  amountField(field);
  field.classList.add("binded");
}

/** A choice of two, drawn as a switch: the second option is "on". */
function buildFlipSwitch(select: HTMLElement): void {
  if (!(select instanceof HTMLSelectElement)) return;
  const skin = document.createElement("span");
  const mark = () => skin.classList.toggle("ui-flipswitch-active", select.selectedIndex === 1);
  skin.className = "ui-flipswitch";
  select.replaceWith(skin);
  skin.append(select);
  select.classList.add("binded");
  select.addEventListener("change", mark);
  mark();
}

/** A page keeps room for its bottom bar while the bar is there. */
function followBar({ type, currentTarget: bar }: Event): void {
  const page = bar instanceof Element ? bar.closest('[data-role="page"]') : null;
  page?.classList.toggle("has-fix-bottom", type === "show");
  page?.classList.toggle("no-has-footer", type === "hide");
}

/** A sheet closes at a swipe down, or at a tap on the handle that it is pulled by. */
function letClose(sheet: HTMLElement, pageId?: string): void {
  const close = () => {
    sheet.animate({ transform: "translateY(100%)" }, 200).onfinish = () => hide(sheet);
    hide(findIn(pageId, ".bg-overlay"));
  };
  bindClick(sheet.querySelectorAll(".pull-area"), close);
  bindEvent(sheet, "swipedown", close);
}

import { isPhone } from "../../native/device.ts";
import { onPageEvent } from "../../platform/documentPages.ts";
import { findIn, hide, isShown, type SelectorOrElement } from "../elements.ts";
import { bindDateFields } from "../fields/dateFields.ts";
import { startFields } from "../fields/fieldHooks.ts";
import { amountField } from "../fields/fields.ts";
import { startPersistentNotices } from "../layers/persistentNotice.ts";
import { ignoreDoubleTap, ignoreEarlyTaps, startTapGuard } from "../place/tapGuard.ts";
import { bindLinks } from "../taps/links.ts";
import { CONTROLS } from "../taps/pressable.ts";
import { bindCalls, bindClick } from "../taps/taps.ts";
import { consumeBackFlag } from "./back.ts";
import { changePage } from "./changePage.ts";
import { fillFooter, fillHeader } from "./fragments.ts";
import { addToHistory } from "./history.ts";
import { openHomeTab } from "./home.ts";
import { loadView } from "./loader.ts";

/** Sets up each page, from now on, when it is first shown: fills its header and footer, and binds its taps and fields. */
export function startPages(): void {
  onPageEvent("init", setUpPage);
  onPageEvent("show", onPageShown);
  document.addEventListener("input", cutToMaxLength, true);
  document.addEventListener("error", removeBrokenPicture, true);
  startTapGuard();
  startPersistentNotices();
  startFields();
}

/** Turns the HTML of a page into a working screen. Code that adds elements later has to bind them itself. */
function setUpPage(page: HTMLElement): void {
  bindCalls(page);
  bindLinks(page);
  bindViewLinks(page);
  for (const field of page.querySelectorAll<HTMLInputElement>("input:is(.autoNumber, .autoNumber1)")) amountField(field);
  for (const box of page.querySelectorAll("input[data-type=asswitch]")) box.setAttribute("role", "switch");
  fillFooter(page);
  fillHeader(page);
}

/** Makes links open a page of another view, as `ext-href="pages/statics/term#termPage"` does. Without a page, binds the whole document. */
export function bindViewLinks(page?: SelectorOrElement): void {
  bindClick(findIn(page, "[ext-href]"), (link) => {
    const [view = "", pageId] = (link.getAttribute("ext-href") ?? "").replace("##", "#").split("#");
    if (pageId !== undefined) loadView(view, () => changePage(pageId));
  });
}

function onPageShown(page: HTMLElement): void {
  // On a phone this page holds only a spinner, until native's home screen is open
  if (page.id === "homePage" && isPhone()) openHomeTab();
  requestAnimationFrame(() => findIn(page, "p:is(.sum, .amount)").forEach(shrinkLongSum));
  const isFilterPage = page.matches(".list-filter-page, .smartFilterPage");
  if (consumeBackFlag()) ignoreDoubleTap();
  else {
    ignoreEarlyTaps(page);
    scrollToTop(page, isFilterPage ? '[data-role="listview"]' : "");
  }
  if (isFilterPage) showAllRows(page);
  addToHistory(page.id);
  if (page.querySelector("input:is([type=date], [data-type=date])")) bindDateFields();
  bindClick(findIn(page, ".bg-overlay"), () => hide(findIn(undefined, ".bg-overlay")));
}

/** Makes an amount smaller that doesn't fit into one line, as a billion in large text. */
function shrinkLongSum(sum: HTMLElement): void {
  sum.classList.remove("long");
  if (/\d,\d{3}/.test(sum.textContent)) {
    sum.classList.toggle("long", sum.clientHeight > 1.5 * Number.parseFloat(getComputedStyle(sum).lineHeight));
  }
}

/** Scrolls a page to its top, in the next frame, when the page is laid out anyway. */
function scrollToTop(page: HTMLElement, scrolled: string): void {
  requestAnimationFrame(() => {
    // Measuring first avoids a second layout: until then the page counts as hidden
    page.getBoundingClientRect();
    page.querySelector(`[data-role="content"] ${scrolled}`)?.scrollTo(0, 0);
    // In the oldest web views the keyboard can scroll an element only if it, or something in it, can have the focus
    for (const content of findIn(page, '[data-role="content"]')) {
      if (!findIn(content, `:is(${CONTROLS}):not(:disabled)`).some(isShown)) content.tabIndex = 0;
      else content.removeAttribute("tabindex");
    }
  });
}

function showAllRows(page: HTMLElement): void {
  for (const field of findIn(page, 'input[data-type="search"]')) {
    if (field instanceof HTMLInputElement) field.value = "";
    field.dispatchEvent(new KeyboardEvent("keyup", { bubbles: true }));
  }
}

/** Removes the address of a picture that can't be loaded, so that no broken image is shown. */
function removeBrokenPicture({ target: image }: Event): void {
  if (image instanceof HTMLImageElement) image.removeAttribute("src");
}

/** Cuts a field's text to its `maxlength`, which some keyboards ignore. */
function cutToMaxLength({ target: field }: Event): void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) || field.maxLength <= 0) return;
  if (field.value.length > field.maxLength) field.value = field.value.slice(0, field.maxLength);
}

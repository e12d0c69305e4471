import { isPhone } from "../../native/device.ts";
import { onPage } from "../../platform/frame.ts";
import { findIn, hide, isShown, type Ref } from "../elements.ts";
import { replaceDatePicker } from "../fields/dateFields.ts";
import { startFields } from "../fields/fieldHooks.ts";
import { amountField } from "../fields/fields.ts";
import { startPersistentNotices } from "../layers/persistentNotice.ts";
import { ignoreDoubleTap, ignoreEarlyTaps, startTapGuard } from "../place/tapGuard.ts";
import { bindLinks } from "../taps/links.ts";
import { CONTROLS } from "../taps/pressable.ts";
import { bindCalls, bindClick } from "../taps/taps.ts";
import { takeBack } from "./back.ts";
import { changePage } from "./changePage.ts";
import { fillFooter, fillHeader } from "./fragments.ts";
import { recordPage } from "./history.ts";
import { openMainPageNative } from "./home.ts";
import { loadPage } from "./loader.ts";

/** What every page needs when it comes up for the first time, and whenever it shows. */
export function startPages(): void {
  onPage("init", prepare);
  onPage("show", welcome);
  document.addEventListener("input", keepLength, true);
  document.addEventListener("error", leaveOut, true);
  startTapGuard();
  startPersistentNotices();
  startFields();
}

/** Turns the plain markup of a page into a working screen. Whoever adds to it later sets up what they add. */
function prepare(page: HTMLElement): void {
  bindCalls(page);
  bindLinks(page);
  bindViewLinks(page);
  for (const field of page.querySelectorAll<HTMLInputElement>("input:is(.autoNumber, .autoNumber1)")) amountField(field);
  for (const box of page.querySelectorAll("input[data-type=asswitch]")) box.setAttribute("role", "switch");
  fillFooter(page);
  fillHeader(page);
}

/** Links that name a page of another view file: `ext-href="pages/statics/term#termPage"`. */
export function bindViewLinks(within?: Ref): void {
  bindClick(findIn(within, "[ext-href]"), (link) => {
    const [view = "", page] = (link.getAttribute("ext-href") ?? "").replace("##", "#").split("#");
    if (page !== undefined) loadPage(view, () => changePage(page));
  });
}

function welcome(page: HTMLElement): void {
  // The spinner only stands for native's home screen
  if (page.id === "homePage" && isPhone()) openMainPageNative();
  requestAnimationFrame(() => findIn(page, "p:is(.sum, .amount)").forEach(showWhole));
  const isFilterPage = page.matches(".list-filter-page, .smartFilterPage");
  if (takeBack()) ignoreDoubleTap();
  else {
    ignoreEarlyTaps(page);
    scrollToTop(page, isFilterPage ? '[data-role="listview"]' : "");
  }
  if (isFilterPage) showAllRows(page);
  recordPage(page.id);
  if (page.querySelector("input:is([type=date], [data-type=date])")) replaceDatePicker();
  bindClick(findIn(page, ".bg-overlay"), () => hide(findIn(undefined, ".bg-overlay")));
}

/** A sum that goes on in a second line, as a billion does in large text, is written smaller: it is read whole. */
function showWhole(sum: HTMLElement): void {
  sum.classList.remove("long");
  if (/\d,\d{3}/.test(sum.textContent)) {
    sum.classList.toggle("long", sum.clientHeight > 1.5 * Number.parseFloat(getComputedStyle(sum).lineHeight));
  }
}

/** Waits for the frame, in which the page is laid out anyway. */
function scrollToTop(page: HTMLElement, inside: string): void {
  requestAnimationFrame(() => {
    // Until its style is up to date the page counts as hidden, and scrolling would have its inside laid out once more
    page.getBoundingClientRect();
    page.querySelector(`[data-role="content"] ${inside}`)?.scrollTo(0, 0);
    // The oldest web views let the keyboard scroll only what can have the focus, or holds something that can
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

/** A picture that can't be had leaves no sign of that. */
function leaveOut({ target: image }: Event): void {
  if (image instanceof HTMLImageElement) image.removeAttribute("src");
}

/** Some keyboards write past `maxlength`. */
function keepLength({ target: field }: Event): void {
  if (!(field instanceof HTMLInputElement || field instanceof HTMLTextAreaElement) || field.maxLength <= 0) return;
  if (field.value.length > field.maxLength) field.value = field.value.slice(0, field.maxLength);
}

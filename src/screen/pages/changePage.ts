import { DURATION_OTP } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { lookUp } from "../../core/names.ts";
import { remember } from "../../core/remembered.ts";
import { thisSession } from "../../core/scope.ts";
import { format } from "../../core/values.ts";
import { isAndroid, isIOS, isNativeShow, isPhone } from "../../native/device.ts";
import { closeKeyBoard, keyboard } from "../../native/keyboard.ts";
import { switchToNative } from "../../native/screens.ts";
import { activePage, showAgain, showPage } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";
import { say } from "../../texts/texts.ts";
import { find } from "../elements.ts";
import { clearElement } from "../fields/fields.ts";
import { popUp } from "../layers/dialogs.ts";
import { showUnread } from "../layers/mustRead.ts";
import { showHelpIcon } from "./header.ts";
import { beginAtHome, leavePage, recordAgain, recordNative } from "./history.ts";
import { loadPage, sayUnavailable } from "./loader.ts";
import { arriveAt, isHeld, isWaiting, moveOn, showWaits, thisPlace, wait } from "./place.ts";

type Done = () => void;
interface ChangeOptions {
  /** False leaves the loading indicator on until native has brought the web view to the front. */
  hideLoading?: boolean;
}

/** Pages whose view is loaded when they are asked for. */
const commonPagesLst = new Map([
  ["popup", "pages/pop-up"],
  // The app itself shows none of these
  ...["blankPage", "transDetailPage", "alertGiftDetailPage"].map((page) => [page, "view/outside/pages"] as const),
]);

/**
 * Shows a page and brings the web view to the front; then runs the callback. No id and "homePage" lead to native's home
 * screen, a single digit to the tab of that number there. Callback and options may change places.
 */
export function changePageMobile(id?: string | number | null, ...more: (Done | ChangeOptions | undefined)[]): void {
  const done = more.find((given) => typeof given === "function");
  const options = more.find((given) => typeof given === "object");
  const given = String(id || "");
  const page = given.length > 1 ? given.replace("#", "") : given;
  const view = commonPagesLst.get(page);
  if (page === "" || page === "homePage") {
    if (!page) log("pageid không tồn tại");
    loadHome();
  } else if (page === "#") {
    log("pageid is incorrect");
    showWaits();
  } else if (page === "dangnhapPage" && isPhone()) {
    callNative("LoginPlugin", "show", [{ durationOTP: DURATION_OTP }]);
    showWaits();
    done?.();
  } else if (detectOpenNativePage(page)) return;
  else if (view) loadPage(view, () => changeTo(page, done, options));
  else changeTo(page, done, options);
}

function changeTo(id: string, done?: Done, options?: ChangeOptions): void {
  const goOn = keepWaiting();
  const here = thisPlace();
  isNativeShow((nativeInFront) => {
    if (here.isOver()) return;
    const waitsLonger = options?.hideLoading === false;
    if (!waitsLonger) goOn();
    if (!bringUp(id, nativeInFront, done, goOn)) stayHere();
  });
}

/** The customer goes to another page. Whatever they waited for, they now wait for that, and the indicator stays on. */
function keepWaiting(): () => void {
  const wasWaiting = isWaiting();
  moveOn();
  return wasWaiting ? wait() : () => {};
}

/**
 * Shows the page that tells what has become of money. It comes wherever the customer has been called to, and takes the place of
 * what they were waiting for there. `missing` runs when its view has gone.
 */
export function bringReceipt(id: string, done: Done, missing: Done): void {
  const session = thisSession();
  isNativeShow((nativeInFront) => {
    if (session.isOver()) return;
    moveOn();
    if (!bringUp(id, nativeInFront, done)) missing();
  });
}

/** False when there is no such page. */
function bringUp(id: string, nativeInFront: boolean, done?: Done, inFront?: Done): boolean {
  const [page, ...copies] = find(`#${id}`).filter((el) => el.dataset.role === "page");
  if (!page) return false;
  if (copies.length > 0) warnOfCopies(id, copies.length + 1);
  arriveAt(id);
  showPage(id);
  showWaits();
  bringForward(nativeInFront, () => {
    if (nativeInFront) recordNative();
    inFront?.();
  });
  leaveField(document.activeElement);
  done?.();
  // The callback may have said which service this is
  showHelpIcon(page);
  return true;
}

/** Closes the keyboard. Any other control is where the customer goes on when the page is still the same. */
function leaveField(focused: Element | null): void {
  if (focused instanceof HTMLElement && focused.matches("input, textarea")) focused.blur();
}

/** The page isn't there. Unless the screen would be empty, the customer stays where they are. */
function stayHere(): void {
  sayUnavailable();
  if (!activePage()) loadHome();
}

function warnOfCopies(id: string, count: number): void {
  const line = "-".repeat(19);
  for (const text of [line, `[ERROR] Multiple IDs (${count}): #${id} has been loaded to html file`, line]) console.error(text);
}

let isBack = false;

/** Whether the page that shows now is one that the customer has come back to. The next one may not be. */
export function takeBack(): boolean {
  const wasBack = isBack;
  isBack = false;
  return wasBack;
}

/**
 * The back action of the header and of the phone. With the keyboard open it only closes the keyboard, and while the customer
 * waits for an answer it ends the waiting, unless money may be moving.
 */
export function backPage(): void {
  if (isHeld()) return log("Money may be moving. Can not go back");
  if (showUnread()) return;
  // Elsewhere the indicator lets nobody reach the header, and native has no back key
  if (isAndroid() && isWaiting()) return moveOn();
  closeKeyBoard();
  if (keyboard().isOpen) {
    setTimeout(closeKeyBoard, 500);
    return;
  }
  isBack = true;
  const { left, before } = leavePage();
  if (!left) return loadHome();
  log("currentPageId: ", left);
  if (left === "alertDetailPage") clearElement("#alertDetailPage_mainContent");
  if (before) return changePageMobile(before);
  moveOn();
  arriveAt();
  switchToNative();
}

/** Back to native's home screen, with a fresh history. */
export function loadHome(): void {
  openMainPageNative();
  remember(undefined);
  beginAtHome();
}

/** Opens a tab of native's home screen. False when there is no such screen. */
export function openMainPageNative(tab = 0): boolean {
  if (!isPhone()) return openInstead(tab);
  moveOn();
  arriveAt();
  callNative("MainHomePlugin", "open", [tab], (page) => {
    if (!page) return;
    if (isIOS()) recordAgain(String(page));
    else backPage();
  });
  showWaits();
  return true;
}

/** What a browser shows in place of native's tabs. */
function openInstead(tab: number): boolean {
  console.warn("Trường hợp phát hiện mở page native (không hỗ trợ trên preview) -> Mở page hybrid");
  if (tab === 0) showPage("homePage");
  else if (tab === 3) lookUp("UiType.retriesServiceCategories")?.();
  else if (tab === 4) showPage("myEwalletPage");
  else console.warn("Page hybrid không hỗ trợ.");
  return [0, 3, 4].includes(tab);
}

/** Ids of one character name native's tabs. */
function detectOpenNativePage(id: string): boolean {
  if (id.length !== 1) return false;
  if (!/[0-4]/.test(id)) popUp(format(say("Trang native: {0} chưa được khai báo", "The page {0} isn't available yet"), id));
  else openMainPageNative(Number(id));
  return true;
}

/** Brings the web view to the front. Its page has its show event again when a native screen was there. */
export function bringForward(nativeInFront: boolean, done?: Done): void {
  callNative("AppPlugin", "switchToHybrid", [], () => {
    if (nativeInFront) showAgain();
    done?.();
  });
}

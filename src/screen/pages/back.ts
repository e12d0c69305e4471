import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { closeKeyBoard, keyboard } from "../../native/keyboard.ts";
import { switchToNative } from "../../native/screens.ts";
import { activePage } from "../../platform/frame.ts";
import { sendToNative, toast } from "../../platform/host.ts";
import { findText, say } from "../../texts/texts.ts";
import { clearElement } from "../fields/fields.ts";
import { closeLayer } from "../layers/layers.ts";
import { showUnreadNotice } from "../layers/persistentNotice.ts";
import { setShownPage } from "../place/currentPage.ts";
import { startNavigation } from "../place/navigation.ts";
import { isBackKeyTooEarly } from "../place/tapGuard.ts";
import { assumeDialogsClosed, isLeavingBlocked, isWaiting } from "../place/waiting.ts";
import { changePage } from "./changePage.ts";
import { leavePage } from "./history.ts";
import { loadHome } from "./home.ts";

/**
 * The back action of the header and of the phone. With the keyboard open it only closes the keyboard, and while the customer
 * waits for an answer it ends the waiting, unless money may be moving.
 */
export function backPage(): void {
  if (isLeavingBlocked()) return log("Money may be moving. Can not go back");
  if (showUnreadNotice()) return;
  // Elsewhere the indicator lets nobody reach the header, and native has no back key
  if (isAndroid() && isWaiting()) return startNavigation();
  closeKeyBoard();
  if (keyboard().isOpen) {
    setTimeout(closeKeyBoard, 500);
    return;
  }
  goBack();
}

/** Leads back from a page on which the customer has chosen something. */
export function goBack(): void {
  isBack = true;
  const { left, before } = leavePage();
  if (!left) return loadHome();
  log("currentPageId: ", left);
  if (left === "alertDetailPage") clearElement("#alertDetailPage_mainContent");
  if (before === "homePage") return loadHome();
  if (before) return changePage(before);
  startNavigation();
  setShownPage();
  switchToNative();
}

let isBack = false;

/** Whether the page that shows now is one that the customer has come back to. The next one may not be. */
export function takeBack(): boolean {
  const wasBack = isBack;
  isBack = false;
  return wasBack;
}

/** The phone's back key. What lies over the page goes first. */
export function pressBack(): void {
  if (isBackKeyTooEarly()) return;
  assumeDialogsClosed();
  if (isWaiting() || !closeLayer()) backPage();
}

let backPressedCount = 0;
let cTimer: number | undefined;

/** Android's back key as native passes it on: on the home page only a second press leaves the app. */
export function onBackPressed(): void {
  const page = activePage();
  if (!isAndroid() || !page) return pressBack();
  if (page.matches("#OTPPage, #OTP2Page, .no-back")) return;
  backPressedCount = page.id === "homePage" ? backPressedCount + 1 : 0;
  if (backPressedCount === 0) pressBack();
  else if (backPressedCount > 1) sendToNative("onExitApp");
  else {
    toast(String(findText("n.back_exit", say("Nhấn lần nữa để thoát", "Press back again to exit"))));
    clearTimeout(cTimer);
    cTimer = window.setTimeout(() => {
      backPressedCount = 0;
    }, 3000);
  }
}

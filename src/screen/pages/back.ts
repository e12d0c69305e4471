import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { closeKeyBoard, keyboardState } from "../../native/keyboard.ts";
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
 * Goes back, as a tap on the header's arrow does. If the keyboard is open, only closes it; if the customer waits, stops the waiting. An
 * unread notice is shown instead. Does nothing while money may be moving.
 */
export function backPage(): void {
  if (isLeavingBlocked()) return log("Money may be moving. Can not go back");
  if (showUnreadNotice()) return;
  // An iPhone has no back key, and its loading indicator covers the header
  if (isAndroid() && isWaiting()) return startNavigation();
  closeKeyBoard();
  if (keyboardState().isOpen) {
    setTimeout(closeKeyBoard, 500);
    return;
  }
  goBack();
}

/**
 * Goes back to the page before, or to native's screen, even while the customer waits. For pages on which they have just chosen something.
 */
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

/** True when the page that appears now was reached by going back. Only the code that shows pages may ask: the answer is given once. */
export function consumeBackFlag(): boolean {
  const wasBack = isBack;
  isBack = false;
  return wasBack;
}

/** Handles the phone's back key: closes what lies over the page, or else goes back. */
export function onBackKey(): void {
  if (isBackKeyTooEarly()) return;
  assumeDialogsClosed();
  if (isWaiting() || !closeLayer()) backPage();
}

let backPressedCount = 0;
let cTimer: number | undefined;

/** Handles Android's back key when native passes it on by name. On the home page, a second press within 3 seconds closes the app. */
export function onBackPressed(): void {
  const page = activePage();
  if (!isAndroid() || !page) return onBackKey();
  if (page.matches("#OTPPage, #OTP2Page, .no-back")) return;
  backPressedCount = page.id === "homePage" ? backPressedCount + 1 : 0;
  if (backPressedCount === 0) onBackKey();
  else if (backPressedCount > 1) sendToNative("onExitApp");
  else {
    toast(String(findText("n.back_exit", say("Nhấn lần nữa để thoát", "Press back again to exit"))));
    clearTimeout(cTimer);
    cTimer = window.setTimeout(() => {
      backPressedCount = 0;
    }, 3000);
  }
}

import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { closeKeyboard, keyboardState } from "../../native/keyboard.ts";
import { switchToNative } from "../../native/screens.ts";
import { activePage } from "../../platform/documentPages.ts";
import { sendToNative, showToast } from "../../platform/host.ts";
import { findText, say } from "../../texts/texts.ts";
import { clearElement } from "../fields/fields.ts";
import { closeTopLayer } from "../layers/layers.ts";
import { showUnclosedNotice } from "../layers/persistentNotice.ts";
import { setShownPage } from "../place/currentPage.ts";
import { endNavigationScope } from "../place/navigation.ts";
import { isBackKeyTooEarly } from "../place/tapGuard.ts";
import { assumeDialogsClosed, isLeavingBlocked, isWaiting } from "../place/waiting.ts";
import { changePage } from "./changePage.ts";
import { popHistory } from "./history.ts";
import { openHome } from "./home.ts";

/**
 * Goes back to the previous page, as the header's arrow does. Does nothing while money may be moving. If a persistent notice is unclosed,
 * only shows that. If the keyboard is open, only closes it. On Android, if the customer waits for an answer, only stops the waiting.
 */
export function goBack(): void {
  if (isLeavingBlocked()) return log("Money may be moving. Can not go back");
  if (showUnclosedNotice()) return;
  // An iPhone has no back key, and its loading indicator covers the header
  if (isAndroid() && isWaiting()) return endNavigationScope();
  closeKeyboard();
  if (keyboardState().isOpen) {
    setTimeout(closeKeyboard, 500);
    return;
  }
  goBackAtOnce();
}

/** Goes back to the previous page or native screen at once, even while the keyboard is open, the customer waits or money may be moving. */
export function goBackAtOnce(): void {
  isBack = true;
  const { pageId, previousId } = popHistory();
  if (!pageId) return openHome();
  log("currentPageId: ", pageId);
  if (pageId === "alertDetailPage") clearElement("#alertDetailPage_mainContent");
  if (previousId === "homePage") return openHome();
  if (previousId) return changePage(previousId);
  endNavigationScope();
  setShownPage();
  switchToNative();
}

let isBack = false;

/** True if the customer has gone back, even to native, since a page last appeared. The first call clears it: only `onPageShown` may. */
export function consumeBackFlag(): boolean {
  const wasBack = isBack;
  isBack = false;
  return wasBack;
}

/** Handles the phone's back key: closes the layer or list over the page. If there is none, or the customer waits, calls `goBack`. */
export function onBackKey(): void {
  if (isBackKeyTooEarly()) return;
  assumeDialogsClosed();
  if (isWaiting() || !closeTopLayer()) goBack();
}

let homePressCount = 0;
let resetTimer: number | undefined;

/** Handles the back key as `onBackKey` does, but on Android's home page two quick presses close the app. Does nothing on OTP pages. */
export function onBackKeyOrExit(): void {
  const page = activePage();
  if (!isAndroid() || !page) return onBackKey();
  if (page.matches("#OTPPage, #OTP2Page, .no-back")) return;
  homePressCount = page.id === "homePage" ? homePressCount + 1 : 0;
  if (homePressCount === 0) onBackKey();
  else if (homePressCount > 1) sendToNative("onExitApp");
  else {
    showToast(String(findText("n.back_exit", say("Nhấn lần nữa để thoát", "Press back again to exit"))));
    clearTimeout(resetTimer);
    resetTimer = window.setTimeout(() => {
      homePressCount = 0;
    }, 3000);
  }
}

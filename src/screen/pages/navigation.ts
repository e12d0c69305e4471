import { isAndroid } from "../../native/device.ts";
import { switchToNative as leaveToNative } from "../../native/screens.ts";
import { activePage, startAfresh } from "../../platform/frame.ts";
import { callNative, sendToNative, toast } from "../../platform/host.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { findText, say } from "../../texts/texts.ts";
import { findIn } from "../elements.ts";
import { popUp } from "../layers/dialogs.ts";
import { closeLayer } from "../layers/layers.ts";
import { backPage, changePageMobile } from "./changePage.ts";
import { showTitle } from "./header.ts";
import { loadPage, removeViews } from "./loader.ts";
import { isWaiting, showWaits } from "./place.ts";

export * from "./changePage.ts";
export { forgetPages } from "./history.ts";
export { bindViewLinks, startPages } from "./pageEvents.ts";

/** Brings native's screen to the front. The back action does it by another call, which native tells apart. */
export function switchToNative(): void {
  callNative("AppPlugin", "switchBackToNative", [], showWaits);
}

/** The settings tab of the footer. */
export function gotoSettingsPage(): void {
  if (!isAndroid()) return changePageMobile(4);
  callNative("MainHomePlugin", "settingPage");
  setTimeout(leaveToNative, 200);
}

/** The phone's back key. What lies over the page goes first. */
export function pressBack(): void {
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

const STATIC_PAGES = new Map([
  ["TERM", ["pages/statics/term", "termPage"]],
  ["CONTACT", ["pages/statics/contact", "contactPage"]],
  ["INTRO", ["pages/statics/intro", "introPage"]],
]);

/** For native: opens the terms, the contact page or the introduction. */
export function openStaticPage(key: string): void {
  const [view, page] = STATIC_PAGES.get(key) ?? [];
  if (view) loadPage(view, () => changePageMobile(page));
  else popUp(say("Trang nội dung chưa được khai báo", "This page isn't available yet"));
}

/** For native: opens its search. */
export const openSearchPage = (): void => callNative("AppPlugin", "openNativePage", ["nav-search"]);

/** Puts all screens back as they were when the app started, and so brings native's home screen up. */
export function forgetScreens(): void {
  removeViews();
  startAfresh();
  replaceElementsText();
}

/** The texts have changed: what was made from them follows. */
export function showTitles(): void {
  findIn(undefined, "[data-role=header][data-translation]").forEach(showTitle);
}

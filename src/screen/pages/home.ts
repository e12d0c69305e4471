import { lookUp } from "../../core/names.ts";
import { remember } from "../../core/remembered.ts";
import { isAndroid, isIOS, isPhone } from "../../native/device.ts";
import { switchToNative } from "../../native/screens.ts";
import { showPage } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";
import { setShownPage } from "../place/currentPage.ts";
import { navigationScope, startNavigation } from "../place/navigation.ts";
import { syncLoadingIndicator } from "../place/waiting.ts";
import { beginAtHome, recordAgain } from "./history.ts";

/** Back to native's home screen, with a fresh history. */
export function loadHome(): void {
  openMainPageNative();
  remember(undefined);
  beginAtHome();
}

/** Gives what leads home from here, for an answer that may be late: whoever has gone elsewhere by then stays there. */
export function homeFromHere(): () => void {
  const navigation = navigationScope();
  return () => {
    if (!navigation.isOver()) loadHome();
  };
}

/** Opens a tab of native's home screen. False when there is no such screen. */
export function openMainPageNative(tab = 0): boolean {
  if (!isPhone()) return openInstead(tab);
  startNavigation();
  setShownPage();
  callNative("MainHomePlugin", "open", [tab], (page) => {
    if (!page) return;
    if (isIOS()) recordAgain(String(page));
    // By name: the way back leads to pages, and from them to here
    else lookUp("UIHeader.backPage")?.();
  });
  syncLoadingIndicator();
  return true;
}

/** What a browser shows in place of native's tabs. */
function openInstead(tab: number): boolean {
  console.warn("Trường hợp phát hiện mở page native (không hỗ trợ trên preview) -> Mở page hybrid");
  if (tab === 0) showPage("homePage");
  else if (tab === 3) lookUp("UiType.retriesServiceCategories")?.();
  else console.warn("Page hybrid không hỗ trợ.");
  return tab === 0 || tab === 3;
}

/** The settings tab of the footer. */
export function gotoSettingsPage(): void {
  if (isAndroid()) {
    callNative("MainHomePlugin", "settingPage");
    setTimeout(switchToNative, 200);
  } else openMainPageNative(4);
}

/** Brings native's screen to the front. The back action does it by another call, which native tells apart. */
export function returnToNative(): void {
  callNative("AppPlugin", "switchBackToNative", [], syncLoadingIndicator);
}

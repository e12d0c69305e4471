import { setCallAfterSignIn } from "../../core/callAfterSignIn.ts";
import { lookUp } from "../../core/names.ts";
import { isAndroid, isIOS, isPhone } from "../../native/device.ts";
import { switchToNative } from "../../native/screens.ts";
import { showPage } from "../../platform/documentPages.ts";
import { callNative } from "../../platform/host.ts";
import { setShownPage } from "../place/currentPage.ts";
import { endNavigationScope, navigationScope } from "../place/navigation.ts";
import { syncLoadingIndicator } from "../place/waiting.ts";
import { addToHistoryAgain, restartHistoryAtHome } from "./history.ts";

/** Opens native's home screen and clears the page history. Also forgets the function that was to run after a sign-in. */
export function openHome(): void {
  openHomeTab();
  setCallAfterSignIn(undefined);
  restartHistoryAtHome();
}

/** Returns a function that opens native's home screen, but does nothing once the customer has gone elsewhere or given up waiting. */
export function makeHomeOpener(): () => void {
  const navigation = navigationScope();
  return () => {
    if (!navigation.isOver()) openHome();
  };
}

/** Opens a tab of native's home screen, 0 (the first) to 4. Returns false if it can't open, as 1, 2 and 4 in a browser. */
export function openHomeTab(tab = 0): boolean {
  if (!isPhone()) return openPreviewTab(tab);
  endNavigationScope();
  setShownPage();
  callNative("MainHomePlugin", "open", [tab], (page) => {
    // Native answers with a page if it has opened that in place of the tab
    if (!page) return;
    if (isIOS()) addToHistoryAgain(String(page));
    // Called by name, as an import would be circular
    else lookUp("UIHeader.backPage")?.();
  });
  syncLoadingIndicator();
  return true;
}

/** Opens a tab in a browser, where native has none. Returns false if the page doesn't have it either. */
function openPreviewTab(tab: number): boolean {
  console.warn("Trường hợp phát hiện mở page native (không hỗ trợ trên preview) -> Mở page hybrid");
  if (tab === 0) showPage("homePage");
  else if (tab === 3) lookUp("UiType.retriesServiceCategories")?.();
  else console.warn("Page hybrid không hỗ trợ.");
  return tab === 0 || tab === 3;
}

/** Opens the settings of this app, which are a screen of native's. They aren't the phone's system settings. */
export function openNativeSettings(): void {
  if (isAndroid()) {
    callNative("MainHomePlugin", "settingPage");
    setTimeout(switchToNative, 200);
  } else openHomeTab(4);
}

/** Brings native's own screen to the front when native asks for it. In all other cases, call `switchToNative`. */
export function returnToNative(): void {
  callNative("AppPlugin", "switchBackToNative", [], syncLoadingIndicator);
}

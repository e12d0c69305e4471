import { log } from "../core/log.ts";
import { format } from "../core/values.ts";
import { isPhone } from "../native/device.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { bringForward, changePage } from "../screen/pages/changePage.ts";
import { loadHome, openMainPageNative } from "../screen/pages/home.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { navigationScope } from "../screen/place/navigation.ts";
import { isWaiting, startWaiting, syncLoadingIndicator } from "../screen/place/waiting.ts";
import { openSignInScreen } from "../session/prompt.ts";
import { say } from "../texts/texts.ts";

type Done = () => void;
interface Options {
  /** False keeps the loading indicator on until native has brought the page to the front. */
  hideLoading?: boolean;
}

/** The views of pages that are loaded when native or other modules ask for them. */
const VIEWS = new Map([
  ["popup", "pages/pop-up"],
  // The app itself never opens these
  ...["blankPage", "transDetailPage", "alertGiftDetailPage"].map((page) => [page, "view/outside/pages"] as const),
]);

/**
 * Opens a page by its id for native and other modules, loading its view if needed. Callback and options may come in either order. The
 * callback runs once the page is shown, but not for native's home screen and its tabs.
 */
export function changePageMobile(id?: string | number | null, ...more: (Done | Options | undefined)[]): void {
  const done = more.find((given) => typeof given === "function");
  const options = more.find((given) => typeof given === "object");
  const waitsLonger = options?.hideLoading === false && isWaiting();
  const navigation = navigationScope();
  openPage(String(id || ""), () => {
    // If the customer hasn't gone elsewhere, native's sign-in is open and must stay in front
    if (waitsLonger && navigation.isOver()) bringForward(false, startWaiting());
    done?.();
  });
}

/** Opens a page. No id or "homePage" means native's home screen, a digit from 0 to 4 one of its tabs. */
function openPage(given: string, done: Done): void {
  const page = given.length > 1 ? given.replace("#", "") : given;
  const view = VIEWS.get(page);
  if (page === "" || page === "homePage") {
    if (!page) log("pageid không tồn tại");
    loadHome();
  } else if (page === "#") {
    log("pageid is incorrect");
    syncLoadingIndicator();
  } else if (page === "dangnhapPage" && isPhone()) {
    openSignInScreen();
    done();
  } else if (/^[0-4]$/.test(page)) openMainPageNative(Number(page));
  else if (page.length === 1)
    popUp(format(say("Trang native: {0} chưa được khai báo", "The page {0} isn't available yet"), page));
  else if (view) loadPage(view, () => changePage(page, done));
  else changePage(page, done);
}

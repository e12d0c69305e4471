import { log } from "../core/log.ts";
import { format } from "../core/values.ts";
import { isPhone } from "../native/device.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { bringPageToFront, changePage } from "../screen/pages/changePage.ts";
import { openHome, openHomeTab } from "../screen/pages/home.ts";
import { loadView } from "../screen/pages/loader.ts";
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
  // Only other modules open these
  ...["blankPage", "transDetailPage", "alertGiftDetailPage"].map((page) => [page, "view/outside/pages"] as const),
]);

/**
 * Opens a page by its id, for native and modules beside this app. A callback runs once the page is shown. It may stand before or after the
 * options. No id, "homePage" and 0 to 4 open native's home screen or one of its tabs. Then the callback doesn't run.
 */
export function openPageById(id?: string | number | null, ...more: (Done | Options | undefined)[]): void {
  const done = more.find((argument) => typeof argument === "function");
  const options = more.find((argument) => typeof argument === "object");
  const waitsLonger = options?.hideLoading === false && isWaiting();
  const navigation = navigationScope();
  openPage(String(id || ""), () => {
    // If the customer hasn't gone elsewhere, native's sign-in is open and must stay in front
    if (waitsLonger && navigation.isOver()) bringPageToFront(false, startWaiting());
    done?.();
  });
}

function openPage(idOrHash: string, done: Done): void {
  const id = idOrHash.length > 1 ? idOrHash.replace("#", "") : idOrHash;
  const view = VIEWS.get(id);
  if (id === "" || id === "homePage") {
    if (!id) log("pageid không tồn tại");
    openHome();
  } else if (id === "#") {
    log("pageid is incorrect");
    syncLoadingIndicator();
  } else if (id === "dangnhapPage" && isPhone()) {
    openSignInScreen();
    done();
  } else if (/^[0-4]$/.test(id)) openHomeTab(Number(id));
  else if (id.length === 1) popUp(format(say("Trang native: {0} chưa được khai báo", "The page {0} isn't available yet"), id));
  else if (view) loadView(view, () => changePage(id, done));
  else changePage(id, done);
}

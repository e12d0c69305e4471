import { say } from "../core/language.ts";
import { log } from "../core/log.ts";
import { callNative } from "../platform/host.ts";
import type { CardToRepay, NativeScreen } from "./actions.ts";
import { isAndroid, isIOS } from "./device.ts";
import { systemCode } from "./systemCode.ts";

type Done = (answer: unknown) => void;

/** Brings native's own screen to the front, over the page. */
export function switchToNative(done?: Done): void {
  callNative("AppPlugin", "switchToNative", [], done);
}

/** Opens native's page where the customer can search for a service. */
export const openServiceSearch = (): void => callNative("AppPlugin", "openNativePage", ["nav-search"]);

/** Opens native's map of branches and cash machines on Android. On an iPhone, `openBranchMap` calls another action. */
export function openMapOnAndroid(): void {
  callNative("MainHomePlugin", "gotoMap");
}

/** Opens native's screen where new customers register. */
export function openSignUp(): void {
  callNative("MainHomePlugin", "openRegister");
  switchToNative();
}

/** Opens a service's native screen. `systemCode` is the bank's system, by default "COMMON_SYSTEM". `done` runs once the screen is open. */
export function openNativeScreen(screen: NativeScreen, done?: Done): void {
  screen.systemCode ||= "COMMON_SYSTEM";
  callNative("ShowScreenPlugin", "show_screen_native", [completeScreen(screen, screen.systemCode)], done);
}

/**
 * Opens a service's native screen. `done` runs once the screen is open. Leave out `systemCode` if the service belongs to the bank's system
 * that is in use. For a service of another system, pass that system's code, such as "EWALLET_SYSTEM".
 */
export function openCurrentSystemScreen(screen: NativeScreen, done?: Done): void {
  callNative("ShowScreenPlugin", "show_children", [completeScreen(screen, screen.systemCode || systemCode())], done);
  setTimeout(switchToNative, 400);
}

const completeScreen = ({ categoryCode = "", uiType = "" }: NativeScreen, systemCode: string) => ({
  categoryCode,
  systemCode,
  uiType,
});

/** Opens native's screen to repay a credit card. Does nothing if the card has no `categoryCode` or no number. */
export function openCardRepayment(card: CardToRepay): void {
  if (!card?.categoryCode || !card.cardNumber) return;
  if (isAndroid()) {
    callNative("ShowScreenPlugin", "pay_credit_card", [card]);
    switchToNative();
  } else {
    callNative("CreditPaymentDelegationPlugin", "show", [card]);
  }
}

/** Opens native's guide to a service. Screens use `openServiceGuide`. */
export function openNativeGuide(guide: { type: string; categoryCode: unknown; providerCode: unknown }): void {
  callNative("AppPlugin", "userGuide", [guide]);
}

/** Opens an address in the in-app browser, under `title` or else its host. If it comes from outside, check `isWebAddress` first. */
export function openInAppBrowser(page: { url: string; title?: string }): void {
  page.title ||= hostOf(page.url) || say("Tiêu đề", "Title");
  if (page.url && page.url !== "#") callNative("BrowserPlugin", "open", [page]);
  else log("browserView: no address");
}

/** How many characters of a title native shows. */
const MAX_HOST_LENGTH = 26;

/** Returns the host of an address. A long host is cut at its beginning, as its end says who owns it. */
function hostOf(address: string): string {
  try {
    const { host } = new URL(address);
    return host.length > MAX_HOST_LENGTH ? `…${host.slice(1 - MAX_HOST_LENGTH)}` : host;
  } catch {
    return "";
  }
}

/** Returns the `options` for `openBrowserWindow`. `closeLabel` is the text on the window's close button. */
export const makeWindowOptions = (closeLabel: string): string =>
  `location=${isIOS() ? "no" : "yes"},EnableViewPortScale=yes,clearsessioncache=yes,closebuttoncaption=${closeLabel}`;

/** Opens the phone's share menu with a picture of the page on screen, which is a receipt. For any other page, use `sharePage`. */
export function shareReceipt(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share");
}

/** Opens the phone's share menu with a picture of the page on screen. */
export function sharePage(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share_left_menu");
}

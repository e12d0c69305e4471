import { say } from "../core/language.ts";
import { log } from "../core/log.ts";
import { callNative } from "../platform/host.ts";
import type { CardToRepay, ScreenRequest } from "./actions.ts";
import { isAndroid, isIOS } from "./device.ts";
import { systemCode } from "./systemCode.ts";

// Screens of native's own

type Done = (answer: unknown) => void;

/** Brings native's own screen to the front of the page. */
export function switchToNative(done?: Done): void {
  callNative("AppPlugin", "switchToNative", [], done);
}

/** Opens native's search for a service. Native calls it by name. */
export const openSearchPage = (): void => callNative("AppPlugin", "openNativePage", ["nav-search"]);

/** Opens native's map of branches and cash machines on Android. `openMapNative` does so on every phone. */
export function gotoMap(): void {
  callNative("MainHomePlugin", "gotoMap");
}

/** Opens native's screen where new customers register. */
export function gotoRegister(): void {
  callNative("MainHomePlugin", "openRegister");
  switchToNative();
}

/** Opens native's own screen for a service: one of the bank's common system unless `systemCode` names another. */
export function callScreenNative(screen: ScreenRequest, done?: Done): void {
  screen.systemCode ||= "COMMON_SYSTEM";
  callNative("ShowScreenPlugin", "show_screen_native", [screenRequest(screen, screen.systemCode)], done);
}

/** Opens native's own screen for a service of the system that native works with, and brings native to the front. */
export function callChildrenScreen(screen: ScreenRequest, done?: Done): void {
  callNative("ShowScreenPlugin", "show_children", [screenRequest(screen, screen.systemCode || systemCode())], done);
  setTimeout(switchToNative, 400);
}

const screenRequest = ({ categoryCode = "", uiType = "" }: ScreenRequest, systemCode: string) => ({
  categoryCode,
  systemCode,
  uiType,
});

/** Opens native's screen to repay a credit card. Does nothing without a category and a card number. */
export function payCreditCard(card: CardToRepay): void {
  if (!card?.categoryCode || !card.cardNumber) return;
  if (isAndroid()) {
    callNative("ShowScreenPlugin", "pay_credit_card", [card]);
    switchToNative();
  } else {
    callNative("CreditPaymentDelegationPlugin", "show", [card]);
  }
}

/** Opens native's guide to a service. */
export function userGuide(guide: { type: string; categoryCode: unknown; providerCode: unknown }): void {
  callNative("AppPlugin", "userGuide", [guide]);
}

/** Opens an address in the app's browser. Without a title, the address's host is shown. */
export function browserView(page: { url: string; title?: string }): void {
  page.title ||= hostOf(page.url) || say("Tiêu đề", "Title");
  if (page.url && page.url !== "#") callNative("BrowserPlugin", "open", [page]);
  else log("browserView: no address");
}

/** How many characters of a title native shows. */
const LONGEST_HOST = 26;

/**
 * Returns the host of an address. A long one loses its beginning, not its end, which tells whom it belongs to: the beginning could name the
 * bank.
 */
function hostOf(address: string): string {
  try {
    const { host } = new URL(address);
    return host.length > LONGEST_HOST ? `…${host.slice(1 - LONGEST_HOST)}` : host;
  } catch {
    return "";
  }
}

/** Returns the options for a window of the app's own browser, whose close button has this label. */
export const windowLook = (closeLabel: string): string =>
  `location=${isIOS() ? "no" : "yes"},EnableViewPortScale=yes,clearsessioncache=yes,closebuttoncaption=${closeLabel}`;

/** Shares a picture of the receipt on screen. */
export function shareTransSuccess(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share");
}

/** Shares a picture of the page on screen. */
export function sharePages(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share_left_menu");
}

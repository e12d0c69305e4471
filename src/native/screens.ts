import { say } from "../core/language.ts";
import { log } from "../core/log.ts";
import { callNative } from "../platform/host.ts";
import type { CardToRepay, ScreenRequest } from "./actions.ts";
import { isAndroid, isIOS } from "./device.ts";
import { systemCode } from "./systemCode.ts";

// Native's own screens

type Done = (answer: unknown) => void;

/** Brings native's screen to the front. */
export function switchToNative(done?: Done): void {
  callNative("AppPlugin", "switchToNative", [], done);
}

/** For native: opens its search. */
export const openSearchPage = (): void => callNative("AppPlugin", "openNativePage", ["nav-search"]);

/** Branches and cash machines. */
export function gotoMap(): void {
  callNative("MainHomePlugin", "gotoMap");
}

export function gotoRegister(): void {
  callNative("MainHomePlugin", "openRegister");
  switchToNative();
}

export function callScreenNative(screen: ScreenRequest, done?: Done): void {
  screen.systemCode ||= "COMMON_SYSTEM";
  callNative("ShowScreenPlugin", "show_screen_native", [asked(screen, screen.systemCode)], done);
}

export function callChildrenScreen(screen: ScreenRequest, done?: Done): void {
  callNative("ShowScreenPlugin", "show_children", [asked(screen, screen.systemCode || systemCode())], done);
  setTimeout(switchToNative, 400);
}

const asked = ({ categoryCode = "", uiType = "" }: ScreenRequest, systemCode: string) => ({ categoryCode, systemCode, uiType });

export function payCreditCard(card: CardToRepay): void {
  if (!card?.categoryCode || !card.cardNumber) return;
  if (isAndroid()) {
    callNative("ShowScreenPlugin", "pay_credit_card", [card]);
    switchToNative();
  } else {
    callNative("CreditPaymentDelegationPlugin", "show", [card]);
  }
}

export function userGuide(guide: { type: string; categoryCode: unknown; providerCode: unknown }): void {
  callNative("AppPlugin", "userGuide", [guide]);
}

/** Opens a page in the app's browser. Without a title of the app's own it stands under its host, whatever a text calls it. */
export function browserView(page: { url: string; title?: string }): void {
  page.title ||= hostOf(page.url) || say("Tiêu đề", "Title");
  if (page.url && page.url !== "#") callNative("BrowserPlugin", "open", [page]);
  else log("browserView: no address");
}

/** Characters of a title that native surely shows. */
const LONGEST_HOST = 26;

/** Whom a host belongs to stands at its end: a long one loses its beginning, which could name the bank. */
function hostOf(address: string): string {
  try {
    const { host } = new URL(address);
    return host.length > LONGEST_HOST ? `…${host.slice(1 - LONGEST_HOST)}` : host;
  } catch {
    return "";
  }
}

/** How a window of the app's own browser looks, with its way back under that name. */
export const windowLook = (closeLabel: string): string =>
  `location=${isIOS() ? "no" : "yes"},EnableViewPortScale=yes,clearsessioncache=yes,closebuttoncaption=${closeLabel}`;

/** The share button of the result pages. */
export function shareTransSuccess(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share");
}

export function sharePages(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share_left_menu");
}

import { say } from "../core/language.ts";
import { log } from "../core/log.ts";
import { isArray, isEmptyObj, isFunction } from "../core/values.ts";
import { callNative } from "../platform/host.ts";
import type { CardToRepay, ConfigKey, MobileConfigEntry, ScreenRequest } from "./actions.ts";
import { isAndroid, isIOS, isPhone } from "./device.ts";
import { askInTime } from "./inTime.ts";
import { systemCode } from "./systemCode.ts";

export type { ConfigKey, MobileConfigEntry } from "./actions.ts";

// Each function is one action of the native shell. Where nothing else is said, a failure of native ends the call silently.

type Done = (answer: unknown) => void;

const onAnswer = (done?: Done) => (answer: unknown) => {
  if (isFunction(done) && !isEmptyObj(answer)) done(answer);
};

// The loading indicator. Whether something is waited for is known in screen/pages/place alone

export function showLoading(): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "show");
}

export function hideLoading(done?: () => void): void {
  if (!isPhone()) return;
  callNative("LoadingPlugin", "hide", [], () => done?.());
}

// Values that native keeps

export function getAdapter(done: Done): void {
  callNative("AppPlugin", "getAdapters", [], onAnswer(done));
}

/** How long a screen waits for what native keeps. */
const CONFIG_TAKES_AT_MOST = 3000;

/** Reads one configuration entry, null when there is none. A caller without `failed` gets null for a failure too. */
export function getMobileConfig(
  key: ConfigKey,
  done: (entry: MobileConfigEntry | null) => void,
  failed = () => done(null),
): void {
  const take = (answer: unknown) => {
    if (answer === undefined) return failed();
    const entry = isArray(answer) && answer.length === 1 ? answer[0] : answer;
    done(entry === "NOT_FOUND" ? null : (entry as MobileConfigEntry | null));
  };
  askInTime("AppPlugin", "getMobileConfig", [key], undefined, take, CONFIG_TAKES_AT_MOST);
}

export function setMobileConfig(entry: MobileConfigEntry, done?: Done): void {
  callNative("AppPlugin", "setMobileConfig", [entry], onAnswer(done));
}

/** The user name of the last sign-in, null when native knows none. */
export function getRememberUser(done: (user: string | null) => void): void {
  askInTime("ConfigPlugin", "rememberUser", [], null, (user) => done(isEmptyObj(user) ? null : String(user)));
}

// Native's own screens

/** Brings native's screen to the front. */
export function switchToNative(done?: Done): void {
  callNative("AppPlugin", "switchToNative", [], done);
}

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

/** Has native read its list of favourites again. */
export function loadFavourite(params?: object, done?: Done): void {
  if (isAndroid()) callNative("AppPlugin", "loadFavourite", [params], (answer) => done?.(isEmptyObj(answer) ? null : answer));
  else log("Plugins loadFavourite chỉ hỗ trợ trên Android.");
}

/** Opens a page in the app's browser. Without a title of the app's own it stands under its host, whatever a text calls it. */
export function browserView(page: { url: string; title?: string }): void {
  page.title ||= hostOf(page.url) || say("Tiêu đề", "Title");
  if (page.url && page.url !== "#") callNative("BrowserPlugin", "open", [page]);
  else log("browserView: no address");
}

function hostOf(address: string): string {
  try {
    return new URL(address).host;
  } catch {
    return "";
  }
}

/** The share button of the result pages. */
export function shareTransSuccess(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share");
}

export function sharePages(): void {
  if (isIOS()) callNative("AppPlugin", "shareTransSuccess");
  else callNative("ShareImagePlugin", "share_left_menu");
}

export * from "./keyboard.ts";
export * from "./otpScreen.ts";
export * from "./pickers.ts";

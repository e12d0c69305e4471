import { DURATION_OTP, SETTING } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { callNamed, nameOf } from "../core/names.ts";
import { type RememberedCall, remember, takeRemembered } from "../core/remembered.ts";
import { isEmptyStr } from "../core/values.ts";
import { deviceId, deviceName, isAndroid, isIOS } from "../native/device.ts";
import { callNative } from "../platform/host.ts";
import { popUp, simpleDialog } from "../screen/layers/dialogs.ts";
import { changePageMobile, loadHome } from "../screen/pages/navigation.ts";
import { showWaits } from "../screen/pages/place.ts";
import { openMapNative } from "../screen/taps/links.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { getText } from "../texts/texts.ts";
import { isSignedIn } from "./user.ts";

export function isLogin(): boolean {
  const signedIn = isSignedIn();
  log(signedIn ? "Signed in" : "Signed out");
  return signedIn;
}

/**
 * Makes a published function one that takes a signed-in customer. Anybody else is asked to sign in, and after that it is called
 * again: with what it was given, or with the first `kept` of it.
 */
export function signedIn<Given extends unknown[]>(open: (...given: Given) => void, kept?: number): (...given: Given) => void {
  const guarded = (...given: Given) => {
    if (isLogin()) return open(...given);
    const name = nameOf(guarded);
    showLoginPopup(name ? { rememberFunction: { name, varible: given.slice(0, kept) } } : undefined);
  };
  return guarded;
}

export interface LoginOption {
  rememberFunction?: RememberedCall;
  hideLoading?: boolean;
}

export function showLoginPopup(option?: LoginOption): void {
  askToSignIn(() => {
    keepCall(option);
    callNative("LoginPlugin", "show", [{ durationOTP: DURATION_OTP, adapters: SETTING.adapter }]);
    showWaits();
  });
}

/** The older prompt, which tells native more. */
export function showLoginPopup1(option?: LoginOption): void {
  askToSignIn(() => {
    keepCall(option);
    callNative("LoginPlugin", "show", [signInFacts()]);
    if (isEmptyStr(option?.hideLoading) || option?.hideLoading === true) showWaits();
  });
}

function askToSignIn(accept: () => void): void {
  simpleDialog(getText("common.notice"), getText("mes.login_require"), [
    { text: getText("common.cancel") },
    { text: getText("wl.login"), handler: accept },
  ]);
}

function keepCall({ rememberFunction }: LoginOption = {}): void {
  if (rememberFunction) remember(rememberFunction);
}

function signInFacts(): Record<string, unknown> {
  if (isIOS()) return { durationOTP: DURATION_OTP, adapters: SETTING.adapter };
  if (!isAndroid()) return {};
  return { deviceId: deviceId(), deviceName: deviceName(), adapter: SETTING.adapter.transaction };
}

/** Makes the call that waited for the sign-in, once. One that fails leads home. */
export function callRememberFunction(done?: () => void): void {
  const call = takeRemembered();
  try {
    if (call) callNamed(call.name, call.varible);
  } catch (error) {
    log("Gọi function lỗi: ", error);
    loadHome();
  }
  done?.();
}

const NO_BANK_ACCOUNT: readonly unknown[] = ["SAV-0102", "SAV-0167"];

/** For a refused bank service: shows a customer without a bank account the way to a branch, any other the reason. */
export function findNearly(reply?: { resultCode?: unknown; resultDesc?: string }): void {
  if (!reply) return;
  if (NO_BANK_ACCOUNT.includes(reply.resultCode)) showNearestBranch();
  else popUp(reply.resultDesc);
}

/** Shows a customer without a bank account the way to a branch. */
export function showNearestBranch(): void {
  changePageMobile("findNearlyPage");
  bindClick("#findNearlyPage_button", () => openMapNative());
}

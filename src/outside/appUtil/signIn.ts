import { DURATION_OTP } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { isEmptyText } from "../../core/values.ts";
import { adapterNames } from "../../native/adapters.ts";
import { deviceId, deviceName, isAndroid, isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { syncLoadingIndicator } from "../../screen/place/waiting.ts";
import { openCustomSignInDialog, type SignInDialogOptions } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText } from "../../texts/texts.ts";

/** True when a customer is signed in. */
export function isLogin(): boolean {
  const answer = isSignedIn();
  log(answer ? "Signed in" : "Signed out");
  return answer;
}

/** Asks the customer to sign in. On Android, native's sign-in screen gets other values than from `AppUtil.showLoginPopup`. */
export function showLoginPopup1(option?: SignInDialogOptions & { hideLoading?: boolean }): void {
  openCustomSignInDialog(option, getText("wl.login"), () => {
    callNative("LoginPlugin", "show", [valuesForSignIn()]);
    if (isEmptyText(option?.hideLoading) || option?.hideLoading === true) syncLoadingIndicator();
  });
}

function valuesForSignIn(): object {
  if (isIOS()) return { durationOTP: DURATION_OTP, adapters: adapterNames() };
  return isAndroid() ? { deviceId: deviceId(), deviceName: deviceName(), adapter: adapterNames().transaction } : {};
}

import { DURATION_OTP } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { isEmptyStr } from "../../core/values.ts";
import { adapterNames } from "../../native/adapters.ts";
import { deviceId, deviceName, isAndroid, isIOS } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { syncLoadingIndicator } from "../../screen/place/waiting.ts";
import { type LoginOption, openSignInDialogWith } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText } from "../../texts/texts.ts";

/** True when a customer is signed in. */
export function isLogin(): boolean {
  const answer = isSignedIn();
  log(answer ? "Signed in" : "Signed out");
  return answer;
}

/** Opens an older form of the sign-in dialog. It passes more values to native. */
export function showLoginPopup1(option?: LoginOption & { hideLoading?: boolean }): void {
  openSignInDialogWith(option, getText("wl.login"), () => {
    callNative("LoginPlugin", "show", [factsForSignIn()]);
    if (isEmptyStr(option?.hideLoading) || option?.hideLoading === true) syncLoadingIndicator();
  });
}

function factsForSignIn(): object {
  if (isIOS()) return { durationOTP: DURATION_OTP, adapters: adapterNames() };
  return isAndroid() ? { deviceId: deviceId(), deviceName: deviceName(), adapter: adapterNames().transaction } : {};
}

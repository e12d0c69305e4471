import { DURATION_OTP } from "../../core/constants.ts";
import { log } from "../../core/log.ts";
import { isEmptyObj, isEmptyStr } from "../../core/values.ts";
import { adapterNames } from "../../native/adapters.ts";
import { deviceId, isAndroid, isIOS } from "../../native/device.ts";
import { askInTime } from "../../native/inTime.ts";
import { callNative, deviceFacts } from "../../platform/host.ts";
import { showWaits } from "../../screen/place/waiting.ts";
import { askToSignIn, type LoginOption } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";

export function isLogin(): boolean {
  const answer = isSignedIn();
  log(answer ? "Signed in" : "Signed out");
  return answer;
}

/** The older prompt, which tells native more. */
export function showLoginPopup1(option?: LoginOption & { hideLoading?: boolean }): void {
  const show = (facts: object) => {
    callNative("LoginPlugin", "show", [facts]);
    if (isEmptyStr(option?.hideLoading) || option?.hideLoading === true) showWaits();
  };
  askToSignIn(option, () => {
    if (isIOS()) return show({ durationOTP: DURATION_OTP, adapters: adapterNames() });
    if (!isAndroid()) return show({});
    const model = deviceFacts()?.model ?? "UNDEFINED";
    askInTime("DevicePlugin", "deviceName", [], model, (name) =>
      show({ deviceId: deviceId(), deviceName: isEmptyObj(name) ? model : name, adapter: adapterNames().transaction }),
    );
  });
}

import { runTransaction } from "../../backend/transaction.ts";
import { AUTH_TYPE } from "../../core/constants.ts";
import { say } from "../../texts/texts.ts";
import { fillReceipt, RESULT, whereToCheck, withUserName } from "./result.ts";

const OFF = { actionCode: "DELETE_SETTING_PASS", isSetupPassword: "N" } as const;

/** Asks for an OTP and turns off the password that protects the settings. As `order`, pass an empty record made when the page opens. */
export function turnOffPassword(order: object): void {
  runTransaction(order, {
    initiate: "updateSettingPassword",
    makeRequest: () => withUserName(OFF),
    summary: () => ({ title: say("Việc tắt mật khẩu cài đặt", "Turning your settings password off") }),
    otpStep: ({ otpId }) => ({ authType: AUTH_TYPE.SMS, transId: otpId }),
    commit: "confirmSettingPassword",
    makeCommit: ({ otp }, _, { otpId }) => ({ ...withUserName(OFF), otp, otpId }),
    whereToCheck: whereToCheck(),
    receiptPage: RESULT,
    fillReceipt: () =>
      fillReceipt(say("Mật khẩu cài đặt đã được bỏ qua thành công", "Your settings password has been turned off")),
  });
}

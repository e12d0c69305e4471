import { runTransaction } from "../../backend/transaction.ts";
import { AUTH_TYPE } from "../../core/constants.ts";
import { say } from "../../texts/texts.ts";
import { fillDone, lookAtPassword, ofCustomer, RESULT } from "./result.ts";

const OFF = { actionCode: "DELETE_SETTING_PASS", isSetupPassword: "N" } as const;

/** Turns the settings password off. Whatever the customer has chosen for payments, this takes a code by text message. */
export function turnOff(order: object): void {
  runTransaction(order, {
    initiate: "updateSettingPassword",
    ask: () => ofCustomer(OFF),
    brief: () => ({ what: say("Việc tắt mật khẩu cài đặt", "Turning your settings password off") }),
    handOver: ({ otpId }) => ({ authType: AUTH_TYPE.SMS, transId: otpId }),
    commit: "confirmSettingPassword",
    confirm: ({ otp }, _, { otpId }) => ({ ...ofCustomer(OFF), otp, otpId }),
    look: lookAtPassword(),
    resultPage: RESULT,
    fillResult: () => fillDone(say("Mật khẩu cài đặt đã được bỏ qua thành công", "Your settings password has been turned off")),
  });
}

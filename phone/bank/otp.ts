import type { Handlers } from "./desk.ts";
import { sendCodeAgain } from "./transactions.ts";

export const otp: Handlers<"reSendOTP_KMB"> = {
  reSendOTP_KMB({ otpId }, desk) {
    sendCodeAgain(desk, otpId);
    return { otpId };
  },
};

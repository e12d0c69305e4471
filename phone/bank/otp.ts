import type { Handlers } from "./desk.ts";
import { sendCodeAgain } from "./transactions.ts";

/** The bank's function that sends a code again. */
export const otp: Handlers<"reSendOTP_KMB"> = {
  reSendOTP_KMB({ otpId }, desk) {
    sendCodeAgain(desk, otpId);
    return { otpId };
  },
};

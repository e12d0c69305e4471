import type { Handlers } from "./context.ts";
import { sendCodeAgain } from "./transactions.ts";

/** The bank's function that sends the customer a new one-time code. */
export const otp: Handlers<"reSendOTP_KMB"> = {
  reSendOTP_KMB({ otpId }, context) {
    sendCodeAgain(context, otpId);
    return { otpId };
  },
};

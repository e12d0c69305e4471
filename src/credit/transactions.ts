import type { OtpInit } from "../backend/otp.ts";

/** What an initiation says of the code that confirms it. */
export interface Opened {
  otpStatus?: string | number;
  transId?: string;
  otpId?: string;
  hiddenTransId?: string;
  challengeCode?: string;
}

/** The answer says itself whether a code is needed. */
export const askForCodeOf = (answer: Opened): OtpInit => ({ ...answer, authType: answer.otpStatus });

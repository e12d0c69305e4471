import type { OtpInit, OtpResult } from "../backend/otp.ts";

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

/** What opened a transaction goes out once more, with the code that confirms it. */
export const withCode = <A extends { header: object }>(ask: A, { otp, transId }: OtpResult, { otpId = "" }: Opened) => ({
  ...ask,
  header: { ...ask.header, transId },
  transId,
  otp,
  otpId,
});

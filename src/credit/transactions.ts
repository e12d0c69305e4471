import type { OtpInit, OtpResult } from "../backend/otp.ts";

/** What the bank's answer to an initiation says about the OTP. */
export interface InitiationAnswer {
  /** How the customer confirms. 0 or nothing: without an OTP. */
  otpStatus?: string | number;
  transId?: string;
  otpId?: string;
  hiddenTransId?: string;
  challengeCode?: string;
}

/** Returns what the OTP step needs. The initiation's answer says in `otpStatus` whether an OTP is needed. */
export const makeOtpInit = (answer: InitiationAnswer): OtpInit => ({ ...answer, authType: answer.otpStatus });

/** Returns the request that commits a transaction: the request of its initiation with the OTP added. */
export const makeRequestWithOtp = <A extends { header: object }>(
  request: A,
  { otp, transId }: OtpResult,
  { otpId = "" }: InitiationAnswer,
) => ({
  ...request,
  header: { ...request.header, transId },
  transId,
  otp,
  otpId,
});

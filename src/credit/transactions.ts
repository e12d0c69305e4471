import type { OtpResult, OtpStep } from "../backend/otp.ts";

/** What the bank's answer to the first request of a transaction says about the OTP. */
export interface OpenedTransaction {
  /** How the customer confirms. If it is 0 or missing, no OTP is needed. */
  otpStatus?: string | number;
  transId?: string;
  otpId?: string;
  hiddenTransId?: string;
  challengeCode?: string;
}

/** Returns what the OTP step needs, made from the answer to a transaction's first request. */
export const makeOtpStep = (answer: OpenedTransaction): OtpStep => ({ ...answer, authType: answer.otpStatus });

/** Returns the request that commits a transaction: a copy of its first request with the transaction's id, the OTP and the OTP's id. */
export const makeRequestWithOtp = <A extends { header: object }>(
  firstRequest: A,
  { otp, transId }: OtpResult,
  { otpId = "" }: OpenedTransaction,
) => ({ ...firstRequest, header: { ...firstRequest.header, transId }, transId, otp, otpId });

import { isEmptyObj } from "../core/values.ts";
import { callNative } from "../platform/host.ts";

export interface OtpScreen {
  transId: string;
  otpStatus: number;
  otpId: unknown;
  hideTransId: unknown;
  challengeCode: unknown;
}

/**
 * Opens native's OTP screen. It answers once for each code that the user enters and stays open until `closeOTP`:
 * Android with the code itself, iOS with a record of `otp`, `otpId` and `transId`.
 */
export function openOTP(screen: OtpScreen, done: (answer: unknown) => void): void {
  callNative("OTPPlugin", "openOTP", [screen], (answer) => {
    if (!isEmptyObj(answer) || Number(screen.otpStatus) === 0) done(answer);
  });
}

export function closeOTP(done?: () => void): void {
  callNative("OTPPlugin", "close", [], () => done?.());
}

export function clearOTPInput(done?: () => void): void {
  callNative("OTPPlugin", "clear", [], () => done?.());
}

export function pauseTimer(done?: () => void): void {
  callNative("OTPPlugin", "pauseTimer", [], () => done?.());
}

export function continueTimer(done?: () => void): void {
  callNative("OTPPlugin", "continueTimer", [], () => done?.());
}

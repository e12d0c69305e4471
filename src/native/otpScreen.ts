import { isEmptyObj } from "../core/values.ts";
import { callNative } from "../platform/host.ts";
import type { OtpScreen } from "./actions.ts";
import { askInTime } from "./inTime.ts";

/**
 * Opens native's OTP screen. It answers once for each code that the user enters and stays open until `closeOTP`: with the code itself,
 * as Android does, or with a record of `otp`, `otpId` and `transId`, as iOS does.
 */
export function openOTP(screen: OtpScreen, done: (answer: unknown) => void, failed?: () => void): void {
  isOpen = true;
  isBeforeCustomer = true;
  const answered = (answer: unknown) => {
    // A code may be on its way as the page closes the screen
    if (isOpen && (!isEmptyObj(answer) || Number(screen.otpStatus) === 0)) done(answer);
  };
  callNative("OTPPlugin", "openOTP", [screen], answered, failed);
}

let isOpen = false;
let isBeforeCustomer = false;
/** Also when the customer has left it by native's own way back, which nobody tells, until they go elsewhere. */
export const isOTPOpen = (): boolean => isBeforeCustomer;

/** The customer is elsewhere by now. The screen is still closed when its transaction ends. */
export function leaveOTP(): void {
  isBeforeCustomer = false;
}

const CLOSING_TAKES_AT_MOST = 3000;

/** Goes on once the screen has gone; at once when there is none, and also when native never says so. */
export function closeOTP(done: () => void = () => {}): void {
  leaveOTP();
  if (!isOpen) return done();
  isOpen = false;
  askInTime("OTPPlugin", "close", [], undefined, () => done(), CLOSING_TAKES_AT_MOST);
}

/** Nobody takes a code any more from the screen of a page that the phone has loaded anew meanwhile. */
export const closeLeftOTP = (): void => callNative("OTPPlugin", "close");

export function clearOTPInput(done?: () => void): void {
  callNative("OTPPlugin", "clear", [], () => done?.());
}

export function pauseTimer(done?: () => void): void {
  callNative("OTPPlugin", "pauseTimer", [], () => done?.());
}

export function continueTimer(done?: () => void): void {
  callNative("OTPPlugin", "continueTimer", [], () => done?.());
}

import { isEmptyObj } from "../core/values.ts";
import { callNative } from "../platform/host.ts";
import type { OtpScreen } from "./actions.ts";
import { askWithTimeLimit } from "./timeLimit.ts";

/**
 * Shows native's screen for the one-time code, until `closeOTP`. `done` gets each code that the customer enters: as a text on Android, as a
 * record with `otp`, `otpId` and `transId` on an iPhone. `failed` runs when native can't show the screen, not when the customer leaves it.
 */
export function openOTP(screen: OtpScreen, done: (answer: unknown) => void, failed?: () => void): void {
  isOpen = true;
  isInFront = true;
  const answered = (answer: unknown) => {
    // A code may still come after the page has closed the screen. With the status 0 none is needed, and the answer is empty
    if (isOpen && (!isEmptyObj(answer) || Number(screen.otpStatus) === 0)) done(answer);
  };
  callNative("OTPPlugin", "openOTP", [screen], answered, failed);
}

let isOpen = false;
let isInFront = false;
/**
 * True while the OTP screen is in front of the customer. Stays true after they have left it by native's back button, which native doesn't
 * report, until they go elsewhere.
 */
export const isOTPOpen = (): boolean => isInFront;

/** Notes that the customer is no longer at the OTP screen. `closeOTP` still has to close it. */
export function noteOTPLeft(): void {
  isInFront = false;
}

const CLOSING_TIMEOUT = 3000;

/**
 * Closes the OTP screen, and runs `done` once it has gone, or after 3 seconds without native's answer. Runs `done` at once if none is open.
 */
export function closeOTP(done: () => void = () => {}): void {
  noteOTPLeft();
  if (!isOpen) return done();
  isOpen = false;
  askWithTimeLimit("OTPPlugin", "close", [], undefined, () => done(), CLOSING_TIMEOUT);
}

/** Closes an OTP screen that was open when the phone loaded the page anew. Nothing would take its codes. */
export const closeLeftoverOTP = (): void => callNative("OTPPlugin", "close");

/** Empties the field of the OTP screen for another try. */
export function clearOTPInput(done?: () => void): void {
  callNative("OTPPlugin", "clear", [], () => done?.());
}

/** Stops the countdown on the OTP screen. */
export function pauseTimer(done?: () => void): void {
  callNative("OTPPlugin", "pauseTimer", [], () => done?.());
}

/** Lets the countdown on the OTP screen go on. */
export function continueTimer(done?: () => void): void {
  callNative("OTPPlugin", "continueTimer", [], () => done?.());
}

import { isEmpty } from "../core/values.ts";
import { callNative } from "../platform/host.ts";
import type { OtpScreen } from "./actions.ts";
import { askWithTimeLimit } from "./timeLimit.ts";

/**
 * Shows native's screen for the one-time code, until `closeOTP`. `onCode` gets each code that the customer enters: as a text on Android, as
 * a record with `otp`, `otpId` and `transId` on an iPhone. `failed` runs if native can't show the screen, not if the customer leaves it.
 */
export function openOTP(screen: OtpScreen, onCode: (answer: unknown) => void, failed?: () => void): void {
  isOpen = true;
  isInFront = true;
  const answered = (answer: unknown) => {
    // A code may still come after the page has closed the screen. With the status 0, no code is needed, and the answer is empty
    if (isOpen && (!isEmpty(answer) || Number(screen.otpStatus) === 0)) onCode(answer);
  };
  callNative("OTPPlugin", "openOTP", [screen], answered, failed);
}

let isOpen = false;
let isInFront = false;
/** True while the OTP screen is in front. After native's back button, the result stays true until the customer opens another page. */
export const isOTPOpen = (): boolean => isInFront;

/** Makes `isOTPOpen` false, as the customer has left the OTP screen. `closeOTP` still has to close it. */
export function noteOTPLeft(): void {
  isInFront = false;
}

const CLOSING_TIMEOUT = 3000;

/** Closes the OTP screen. `done` runs once it has closed, after 3 seconds at the latest, or at once if it isn't open. */
export function closeOTP(done: () => void = () => {}): void {
  noteOTPLeft();
  if (!isOpen) return done();
  isOpen = false;
  askWithTimeLimit("OTPPlugin", "close", [], undefined, () => done(), CLOSING_TIMEOUT);
}

/** Closes an OTP screen that has stayed open while the phone loaded the page anew. Its codes would be lost. */
export const closeLeftoverOTP = (): void => callNative("OTPPlugin", "close");

/** Empties the field of the OTP screen for another try. */
export function clearOTPInput(done?: () => void): void {
  callNative("OTPPlugin", "clear", [], () => done?.());
}

/** Stops the countdown on the OTP screen. */
export function pauseTimer(done?: () => void): void {
  callNative("OTPPlugin", "pauseTimer", [], () => done?.());
}

/** Continues the countdown on the OTP screen. */
export function continueTimer(done?: () => void): void {
  callNative("OTPPlugin", "continueTimer", [], () => done?.());
}

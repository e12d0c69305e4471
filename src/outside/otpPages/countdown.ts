import { DURATION_OTP } from "../../core/constants.ts";
import { clearElement } from "../../screen/fields/fields.ts";

/** The time at which the OTP on the app's own OTP pages expires, in ms. Native's OTP screen has its own countdown. */
let endsAt = 0;
/** The seconds left while the countdown is paused, else undefined. */
let frozen: number | undefined;
let ticking: ReturnType<typeof setInterval> | undefined;

/** Sets the time left to the full time that an OTP is valid. */
export function setOTPCountDownStart(): void {
  frozen = undefined;
  endsAt = Date.now() + DURATION_OTP * 1000;
}

export function setOTPCountDownPause(): void {
  frozen ??= secondsLeft();
}

export function setOTPCountDownContinue(): void {
  if (frozen !== undefined) endsAt = Date.now() + frozen * 1000;
  frozen = undefined;
}

/** Runs `write` with the time left, such as "02:59", now and every second. When it has run out, runs `expired`. */
export function runCountdown(write: (left: string) => void, expired: () => void): void {
  const tick = () => {
    const left = secondsLeft();
    write([left / 60, left % 60].map((part) => String(Math.floor(part)).padStart(2, "0")).join(":"));
    if (left > 0) return;
    stopCountdown();
    expired();
  };
  stopCountdown();
  ticking = setInterval(tick, 1000);
  tick();
}

/** Stops updating the time left on the page. */
export function stopCountdown(): void {
  clearInterval(ticking);
}

const secondsLeft = () => frozen ?? Math.max(0, Math.ceil((endsAt - Date.now()) / 1000));

/** Empties the OTP fields of both pages. */
export function clearOTPValue(): void {
  for (const page of ["OTPPage", "OTP2Page"]) clearElement(`#${page}_code`);
}

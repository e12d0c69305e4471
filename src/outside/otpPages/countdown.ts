import { DURATION_OTP } from "../../core/constants.ts";
import { clearElement } from "../../screen/fields/fields.ts";

/** How long the OTP on the app's own OTP pages still holds. Native's OTP screen has a countdown of its own. */
let endsAt = 0;
/** Seconds left while the countdown stands still. */
let frozen: number | undefined;
let ticking: ReturnType<typeof setInterval> | undefined;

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

/** Writes the time left (02:59) now and every second, until it has run out. */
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

export function stopCountdown(): void {
  clearInterval(ticking);
}

const secondsLeft = () => frozen ?? Math.max(0, Math.ceil((endsAt - Date.now()) / 1000));

/** Empties the code fields of both OTP pages. */
export function clearOTPValue(): void {
  for (const page of ["OTPPage", "OTP2Page"]) clearElement(`#${page}_code`);
}

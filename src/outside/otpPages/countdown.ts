import { DURATION_OTP } from "../../core/constants.ts";
import { clearElement } from "../../screen/fields/fields.ts";

/** The time at which the OTP expires, in ms, for the app's own OTP pages. Native's OTP screen has a countdown of its own. */
let endsAt = 0;
/** The seconds left while the countdown is paused, else undefined. */
let pausedSeconds: number | undefined;
let ticking: ReturnType<typeof setInterval> | undefined;

/** Sets the countdown to the full time that an OTP is valid. */
export function restartCountdown(): void {
  pausedSeconds = undefined;
  endsAt = Date.now() + DURATION_OTP * 1000;
}

export function pauseCountdown(): void {
  pausedSeconds ??= secondsLeft();
}

export function continueCountdown(): void {
  if (pausedSeconds !== undefined) endsAt = Date.now() + pausedSeconds * 1000;
  pausedSeconds = undefined;
}

/** Runs `onTick` with the time left, such as "02:59", at once and every second. Runs `onExpired` when no time is left. */
export function showCountdown(onTick: (left: string) => void, onExpired: () => void): void {
  const tick = () => {
    const left = secondsLeft();
    onTick([left / 60, left % 60].map((part) => String(Math.floor(part)).padStart(2, "0")).join(":"));
    if (left > 0) return;
    stopCountdown();
    onExpired();
  };
  stopCountdown();
  ticking = setInterval(tick, 1000);
  tick();
}

/** Stops updating the time left on the page. The OTP expires all the same. */
export function stopCountdown(): void {
  clearInterval(ticking);
}

const secondsLeft = () => pausedSeconds ?? Math.max(0, Math.ceil((endsAt - Date.now()) / 1000));

/** Empties the OTP fields of both pages. */
export function clearOTPFields(): void {
  for (const page of ["OTPPage", "OTP2Page"]) clearElement(`#${page}_code`);
}

import { LIVE } from "./constants.ts";

/** Writes to the console while the app is not live. Never give it a password, an OTP or a session id. */
export function log(...data: unknown[]): void {
  if (!LIVE) console.log(...data);
}

import { LIVE } from "./constants.ts";

/** Writes to the console, but not in the build for customers. Never pass a password, an OTP or a session id. */
export function log(...data: unknown[]): void {
  if (!LIVE) console.log(...data);
}

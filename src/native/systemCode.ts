import { log } from "../core/log.ts";

let current = "";

/** Returns the code of the bank's system that native works with, such as "EWALLET_SYSTEM", or "" before native has named one. */
export const systemCode = (): string => current;

/** Stores the code of the bank's system that native works with, by default "". Requests to the bank name it. Native calls this function. */
export function setSystemCode(code?: string): void {
  log("systemCode", code);
  current = code || "";
}

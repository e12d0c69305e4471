import { log } from "../core/log.ts";

let current = "";

/** Returns the code of the bank's system that native works with. Requests and native's screens need it. */
export const systemCode = (): string => current;

/** Stores the code of the bank's system that native works with from now on. Native calls it by name. */
export function updateSystemCode(code?: string): void {
  log("systemCode", code);
  current = code || "";
}

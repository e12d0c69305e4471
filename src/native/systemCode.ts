import { log } from "../core/log.ts";

let current = "";

/** Names the system of the bank's that native works with: requests and native's own screens want it. */
export const systemCode = (): string => current;

/** Native's word that it is another one now. */
export function updateSystemCode(code?: string): void {
  log("systemCode", code);
  current = code || "";
}

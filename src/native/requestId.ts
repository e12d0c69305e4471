import { isTypeNumber } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "./store.ts";

const THIRTY_DAYS = 30 * 24 * 60 * 60 * 1000;

/** Returns a new id for a request to the bank. In rare cases two requests get the same one. */
export function getClientRequestId(): number {
  return (Date.now() % THIRTY_DAYS) + nextRequestNumber(9999) + makeRandomNumber(1000, 0);
}

/** Returns the next number: 1, 2 and so on, even after a restart. After `max`, if given, comes 1. `getClientRequestId` shares the count. */
export function nextRequestNumber(max?: number): number {
  const last = Number(getAppPreference("clientReqCount", 0)) || 0;
  const next = (isTypeNumber(max) ? last % max : last) + 1;
  setAppPreference("clientReqCount", next);
  return next;
}

/** Returns a random whole number from `min` to below `max`. */
export const makeRandomNumber = (max: number, min: number): number => min + Math.floor(Math.random() * (max - min));

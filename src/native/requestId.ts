import { isTypeNumber } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "./store.ts";

const THIRTY_DAYS = 30 * 24 * 60 * 60 * 1000;

/** Returns an id for a request to the bank. Requests that belong together may share one. Two others may get the same id by chance. */
export function getClientRequestId(): number {
  return (Date.now() % THIRTY_DAYS) + getClientRequestCount(9999) + makeRandomNumber(1000, 0);
}

/** Returns the next number of a request, from 1 to `max` and then from 1 again. The count goes on after a restart of the app. */
export function getClientRequestCount(max?: number): number {
  const last = Number(getAppPreference("clientReqCount", 0)) || 0;
  const next = (isTypeNumber(max) ? last % max : last) + 1;
  setAppPreference("clientReqCount", next);
  return next;
}

/** Returns a random whole number from `min` to below `max`. */
export const makeRandomNumber = (max: number, min: number): number => min + Math.floor(Math.random() * (max - min));

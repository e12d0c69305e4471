import { isTypeNumber } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "./store.ts";

const THIRTY_DAYS = 30 * 24 * 60 * 60 * 1000;

/** The id of a request. Related calls of one flow may share it; two requests may get the same by chance. */
export function getClientRequestId(): number {
  return (Date.now() % THIRTY_DAYS) + getClientRequestCount(9999) + generateUUID(1000, 0);
}

/** Counts requests over restarts of the app, from 1 to `max` and round again. */
export function getClientRequestCount(max?: number): number {
  const last = Number(getAppPreference("clientReqCount", 0)) || 0;
  const next = (isTypeNumber(max) ? last % max : last) + 1;
  setAppPreference("clientReqCount", next);
  return next;
}

/** A random whole number from `min` to below `max`. */
export const generateUUID = (max: number, min: number): number => min + Math.floor(Math.random() * (max - min));

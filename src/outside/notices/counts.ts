import { askQuietly } from "../../backend/query.ts";
import { isPhone } from "../../native/device.ts";
import { shownCount, showTotal } from "../../notices/counts.ts";
import { callNative } from "../../platform/host.ts";
import { findIn } from "../../screen/elements.ts";

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getUserNsUnview: { ask: object; answer: { refId?: string | number } };
  }
}

/** Shows how many notices are unread in all. */
export function getUserAlertUnview(request: object): void {
  askQuietly("getUserNsUnview", { ...request }, (answer) => answer && showTotal(Number(answer.refId) || 0));
}

// Headers with a bell show native's count of unread notices

export function getNumberInRing(done: (count: unknown) => void): void {
  if (isPhone()) callNative("MainHomePlugin", "getRingNumber", [], done);
}

export function setNumberInRingHybrid(count: unknown): void {
  const text = shownCount(Number.parseInt(String(count), 10));
  for (const place of findIn(undefined, ".ic_alert > .count")) place.textContent = text;
}

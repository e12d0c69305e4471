import { askQuietly } from "../../backend/query.ts";
import { isPhone } from "../../native/device.ts";
import { showUnreadTotal, unreadCountText } from "../../notices/counts.ts";
import { callNative } from "../../platform/host.ts";
import { findIn } from "../../screen/elements.ts";

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getUserNsUnview: { request: object; answer: { refId?: string | number } };
  }
}

/** Asks the bank how many notices are unread, and shows the number on native's bell and the app's icon. */
export function getUserAlertUnview(request: object): void {
  askQuietly("getUserNsUnview", { ...request }, (answer) => answer && showUnreadTotal(Number(answer.refId) || 0));
}

// The two functions below are for pages with a bell in their header, which shows native's count of unread notices

/** Asks native for the number of unread notices. In a browser, `done` never runs. */
export function getNumberInRing(done: (count: unknown) => void): void {
  if (isPhone()) callNative("MainHomePlugin", "getRingNumber", [], done);
}

/** Shows a number of unread notices at the bells of all pages. */
export function setNumberInRingHybrid(count: unknown): void {
  const text = unreadCountText(Number.parseInt(String(count), 10));
  for (const place of findIn(undefined, ".ic_alert > .count")) place.textContent = text;
}

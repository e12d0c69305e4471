import { isPhone } from "../../native/device.ts";
import { callNative } from "../../platform/host.ts";
import { findIn } from "../elements.ts";

// Native keeps the count of unread notices for its own bell. A header that has a bell shows the same.

const BELL = ".ic_alert > .count";

export function getNumberInRing(done: (count: unknown) => void): void {
  if (isPhone()) callNative("MainHomePlugin", "getRingNumber", [], done);
}

export function setNumberInRingHybrid(count: unknown): void {
  for (const place of findIn(undefined, BELL)) place.textContent = shownCount(Number.parseInt(String(count), 10));
}

/** A count as all its places show it. Nothing hides the place. */
export const shownCount = (count = 0): string => (count > 99 ? "99+" : count > 0 ? String(count) : "");

/** Pages without a bell don't ask. */
export function ringBell(page: HTMLElement): void {
  if (page.querySelector(BELL)) getNumberInRing(setNumberInRingHybrid);
}

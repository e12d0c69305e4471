/*
 * Fetches a count from native and writes a count into the page; the caller has to pass it from one
 * function to the other.
 */
import { isPhone } from "../native/device.ts";
import { shownCount } from "../notices/counts.ts";
import { callNative } from "../platform/host.ts";
import { findIn } from "../screen/elements.ts";

// Headers with a bell: it shows native's count of unread notices

export function getNumberInRing(done: (count: unknown) => void): void {
  // In a browser `done` never runs.
  if (isPhone()) callNative("MainHomePlugin", "getRingNumber", [], done);
}

export function setNumberInRingHybrid(count: unknown): void {
  const text = shownCount(Number.parseInt(String(count), 10));
  for (const place of findIn(undefined, ".ic_alert > .count")) place.textContent = text;
}

import { sessionScope } from "../core/scope.ts";
import { toArrayObject } from "../core/values.ts";
import { isPhone } from "../native/device.ts";
import { callNative } from "../platform/host.ts";
import { findIn } from "../screen/elements.ts";
import { isSignedIn } from "../session/user.ts";
import type { Category, Notice, Unread } from "./functions.ts";

// Counts the unread notices, for the tabs of the notice list, native's bell and the app's icon.

type Counts = Partial<Record<Category | "total", number>>;

/** The counts of the bank's latest answer, and the number of the request that it answered. */
let bankCounts: Counts = {};
let answeredRequest = 0;
let requestCount = 0;
/** Unread notices that were read or deleted since that answer, by the number of the request that tells the bank. */
const unconfirmed = new Map<number, Notice[]>();

/** The session that the counts belong to. */
let session = sessionScope();

interface CountRequest {
  /** Shows the counts of the bank's answer, unless a later request was answered before. */
  answered(counts: Unread): void;
  /** Counts the notices of the request as unread again. */
  failed(): void;
}

/**
 * Notes that a request goes out whose answer brings new counts. The notices that it marks as read or deletes, `changed`, are no longer
 * counted from now on.
 */
export function beginCountRequest(changed: Notice[] = []): CountRequest {
  if (session.isOver()) forgetCounts();
  requestCount += 1;
  const request = requestCount;
  const unread = changed.filter(({ viewStatus }) => viewStatus === "N");
  if (unread.length > 0) {
    unconfirmed.set(request, unread);
    showCounts();
  }
  return {
    answered(counts) {
      if (request < answeredRequest) return;
      // What the answer leaves out stays as it is shown
      bankCounts = { ...bankCounts, ...countsAfterRequest(request), ...readCounts(counts) };
      answeredRequest = request;
      for (const earlier of unconfirmed.keys()) if (earlier <= request) unconfirmed.delete(earlier);
      showCounts();
    },
    failed() {
      if (!session.isOver() && unconfirmed.delete(request)) showCounts();
    },
  };
}

/** Adds a count of 0 for each category that the bank left out. Only for answers to `getNotificationSticky`, which count all notices. */
export const completeCounts = ({ notifyUnview, nsUnvew }: Unread): Unread => {
  const none = (["U", "S", "N"] as const).map((dataType) => ({ dataType, dataValue: 0 }));
  return { notifyUnview, nsUnvew: [...none, ...toArrayObject(nsUnvew)] };
};

/** Shows the total of unread notices on native's bell and on the app's icon. */
export function showTotal(total: number): void {
  if (!isPhone()) return;
  callNative("MainHomePlugin", "setRingNumber", [total]);
  callNative("BadgePlugin", "setBadge", [total]);
  if (total === 0 && isSignedIn()) callNative("BadgePlugin", "clearBadge");
}

/** Removes the counts of the session before. */
function forgetCounts(): void {
  session = sessionScope();
  bankCounts = {};
  unconfirmed.clear();
  showCounts();
}

const SELECTORS: Record<keyof Counts, string> = {
  total: ".count-total",
  U: '.no_count[data-type="U"]',
  S: '.no_count[data-type="S"]',
  N: '.no_count[data-type="N"]',
};
const COUNTERS = ["total", "U", "S", "N"] as const;

/** Returns a count as badges show it: "99+" at the most, and "" for 0, which hides the badge. */
export const unreadCountText = (count = 0): string => (count > 99 ? "99+" : count > 0 ? String(count) : "");

function showCounts(): void {
  const counts = countsAfterRequest(requestCount);
  for (const name of COUNTERS) {
    for (const place of findIn(undefined, SELECTORS[name])) place.textContent = unreadCountText(counts[name]);
  }
  if (counts.total !== undefined) showTotal(counts.total);
}

/** Returns the bank's counts, less the notices that were read or deleted up to this request. */
function countsAfterRequest(request: number): Counts {
  const gone = [...unconfirmed].flatMap(([at, notices]) => (at <= request ? notices : []));
  const counts: Counts = {};
  for (const name of COUNTERS) {
    const count = bankCounts[name];
    const less = name === "total" ? gone.length : gone.filter(({ nsType }) => nsType === name).length;
    if (count !== undefined) counts[name] = Math.max(0, count - less);
  }
  return counts;
}

function readCounts({ notifyUnview, nsUnvew }: Unread): Counts {
  const counts: Counts = {};
  for (const { dataType, dataValue } of toArrayObject(nsUnvew)) {
    const name = COUNTERS.find((one) => one === dataType);
    if (name) counts[name] = wholeNumber(dataValue) ?? 0;
  }
  const total = wholeNumber(notifyUnview);
  return total === undefined ? counts : { ...counts, total };
}

function wholeNumber(value: unknown): number | undefined {
  const number = Number.parseInt(String(value), 10);
  return Number.isNaN(number) ? undefined : Math.max(0, number);
}

import { sessionScope } from "../core/scope.ts";
import { toArray } from "../core/values.ts";
import { isPhone } from "../native/device.ts";
import { callNative } from "../platform/host.ts";
import { findIn } from "../screen/elements.ts";
import { isSignedIn } from "../session/user.ts";
import type { Notice, NoticeCategory, UnreadCounts } from "./functions.ts";

// Counts the unread notices, for the tabs of the notice list, native's bell and the app's icon.

type Counts = Partial<Record<NoticeCategory | "total", number>>;

/** The counts of the bank's latest answer, and the number of the request that it answered. */
let bankCounts: Counts = {};
let answeredRequest = 0;
let requestCount = 0;
/** Notices that the customer has read or deleted since the latest answer, by the number of the request that tells the bank. */
const unconfirmed = new Map<number, Notice[]>();

/** The session that the counts belong to. */
let session = sessionScope();

interface CountUpdate {
  /** Shows the counts of the bank's answer, unless a later request was answered before. */
  answered(counts: UnreadCounts): void;
  /** Adds the `changed` notices to the unread counts again. */
  failed(): void;
}

/**
 * Lowers the unread counts by the number of `changed` notices that are still unread. Call it before you change their status, and before a
 * request whose answer has new counts. Then pass these to `answered`, those of a list through `completeCounts`, or call `failed` to undo
 * the change.
 */
export function startCountUpdate(changed: Notice[] = []): CountUpdate {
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
      // Counts that the answer leaves out stay as they are shown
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

/**
 * Returns unread counts with which `CountUpdate.answered` shows 0 for each missing category. Pass only answers to `getNotificationSticky`:
 * others may leave out a category that has unread notices.
 */
export const completeCounts = ({ notifyUnview, nsUnvew }: UnreadCounts): UnreadCounts => {
  const none = (["U", "S", "N"] as const).map((dataType) => ({ dataType, dataValue: 0 }));
  return { notifyUnview, nsUnvew: [...none, ...toArray(nsUnvew)] };
};

/** Shows the number of unread notices on native's bell and on the app's icon. */
export function showUnreadTotal(total: number): void {
  if (!isPhone()) return;
  callNative("MainHomePlugin", "setRingNumber", [total]);
  callNative("BadgePlugin", "setBadge", [total]);
  if (total === 0 && isSignedIn()) callNative("BadgePlugin", "clearBadge");
}

/** Removes the counts of an earlier session. */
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
    for (const badge of findIn(undefined, SELECTORS[name])) badge.textContent = unreadCountText(counts[name]);
  }
  if (counts.total !== undefined) showUnreadTotal(counts.total);
}

/** Returns the bank's counts, less the notices that were read or deleted up to this request. */
function countsAfterRequest(request: number): Counts {
  const changed = [...unconfirmed].flatMap(([at, notices]) => (at <= request ? notices : []));
  const counts: Counts = {};
  for (const name of COUNTERS) {
    const count = bankCounts[name];
    const changedCount = name === "total" ? changed.length : changed.filter(({ nsType }) => nsType === name).length;
    if (count !== undefined) counts[name] = Math.max(0, count - changedCount);
  }
  return counts;
}

function readCounts({ notifyUnview, nsUnvew }: UnreadCounts): Counts {
  const counts: Counts = {};
  for (const { dataType, dataValue } of toArray(nsUnvew)) {
    const name = COUNTERS.find((counter) => counter === dataType);
    if (name) counts[name] = wholeNumber(dataValue) ?? 0;
  }
  const total = wholeNumber(notifyUnview);
  return total === undefined ? counts : { ...counts, total };
}

function wholeNumber(value: unknown): number | undefined {
  const number = Number.parseInt(String(value), 10);
  return Number.isNaN(number) ? undefined : Math.max(0, number);
}

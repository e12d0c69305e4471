import { sessionScope } from "../core/scope.ts";
import { toArrayObject } from "../core/values.ts";
import { isPhone } from "../native/device.ts";
import { callNative } from "../platform/host.ts";
import { findIn } from "../screen/elements.ts";
import { isSignedIn } from "../session/user.ts";
import type { Category, Notice, Unread } from "./functions.ts";

// How many notices are unread. The tabs, native's bell and the app's icon all show what stands here.

type Counts = Partial<Record<Category | "total", number>>;

/** What the bank has said last, and in answer to which question. */
let known: Counts = {};
let asOf = 0;
let questions = 0;
/** What has been read or deleted here since then, by the question that told the bank. */
const changes = new Map<number, Notice[]>();

/** Whose counts these are. */
let session = sessionScope();

interface CountQuestion {
  /** The bank's answer. One that comes after the answer to a later question has nothing new to say. */
  answered(counts: Unread): void;
  /** Nothing has changed after all. */
  failed(): void;
}

/**
 * To be called when a question goes out whose answer brings counts. The notices that it has read or deleted are no longer
 * counted from now on.
 */
export function askCounts(changed: Notice[] = []): CountQuestion {
  if (session.isOver()) forgetCounts();
  questions += 1;
  const question = questions;
  const unread = changed.filter(({ viewStatus }) => viewStatus === "N");
  if (unread.length > 0) {
    changes.set(question, unread);
    showCounts();
  }
  return {
    answered(counts) {
      if (question < asOf) return;
      // Whatever the answer leaves out is as it is shown
      known = { ...known, ...countsUntil(question), ...read(counts) };
      asOf = question;
      for (const earlier of changes.keys()) if (earlier <= question) changes.delete(earlier);
      showCounts();
    },
    failed() {
      if (!session.isOver() && changes.delete(question)) showCounts();
    },
  };
}

/** An answer about all notices: a category that it leaves out has no unread ones. */
export const ofAll = ({ notifyUnview, nsUnvew }: Unread): Unread => {
  const none = (["U", "S", "N"] as const).map((dataType) => ({ dataType, dataValue: 0 }));
  return { notifyUnview, nsUnvew: [...none, ...toArrayObject(nsUnvew)] };
};

/** Of all notices, for native's bell and the app's icon. */
export function showTotal(total: number): void {
  if (!isPhone()) return;
  callNative("MainHomePlugin", "setRingNumber", [total]);
  callNative("BadgePlugin", "setBadge", [total]);
  if (total === 0 && isSignedIn()) callNative("BadgePlugin", "clearBadge");
}

/** The next customer has their own. */
function forgetCounts(): void {
  session = sessionScope();
  known = {};
  changes.clear();
  showCounts();
}

const PLACES: Record<keyof Counts, string> = {
  total: ".count-total",
  U: '.no_count[data-type="U"]',
  S: '.no_count[data-type="S"]',
  N: '.no_count[data-type="N"]',
};
const NAMES = ["total", "U", "S", "N"] as const;

/** A count as all its places show it. Nothing hides the place. */
export const shownCount = (count = 0): string => (count > 99 ? "99+" : count > 0 ? String(count) : "");

function showCounts(): void {
  const counts = countsUntil(questions);
  for (const name of NAMES) {
    for (const place of findIn(undefined, PLACES[name])) place.textContent = shownCount(counts[name]);
  }
  if (counts.total !== undefined) showTotal(counts.total);
}

/** What the bank has said, less what has been read or deleted up to a question. */
function countsUntil(question: number): Counts {
  const gone = [...changes].flatMap(([at, notices]) => (at <= question ? notices : []));
  const counts: Counts = {};
  for (const name of NAMES) {
    const count = known[name];
    const less = name === "total" ? gone.length : gone.filter(({ nsType }) => nsType === name).length;
    if (count !== undefined) counts[name] = Math.max(0, count - less);
  }
  return counts;
}

function read({ notifyUnview, nsUnvew }: Unread): Counts {
  const counts: Counts = {};
  for (const { dataType, dataValue } of toArrayObject(nsUnvew)) {
    const name = NAMES.find((one) => one === dataType);
    if (name) counts[name] = wholeNumber(dataValue) ?? 0;
  }
  const total = wholeNumber(notifyUnview);
  return total === undefined ? counts : { ...counts, total };
}

function wholeNumber(value: unknown): number | undefined {
  const number = Number.parseInt(String(value), 10);
  return Number.isNaN(number) ? undefined : Math.max(0, number);
}

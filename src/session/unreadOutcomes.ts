import { formatDate } from "../core/dates.ts";
import { beginScope, type Scope, sessionScope } from "../core/scope.ts";
import { isArray, ownValue, tryParseJSON } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "../native/store.ts";
import { addPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { topDialog, whenInterruptible } from "../screen/place/waiting.ts";
import { getText, say } from "../texts/texts.ts";
import { user } from "./user.ts";

// The phone stores a mark of each payment and order whose outcome its customer hasn't read. The table in backend/commit says when it is
// removed.

interface Mark {
  /** The phone number with which they sign in. */
  customer: string;
  kind: Kind;
  at: number;
  /** Ends when the mark is removed. */
  unread: Scope;
  /** While this scope lasts, a page or a notice shows the outcome, and a sign-in adds no notice. */
  muted?: Scope;
}

/** The phone's mark of a payment or order whose outcome the customer hasn't read. */
export interface UnreadOutcome {
  /** Removes the mark, because the customer has read the outcome. */
  markRead(): void;
  /** Adds no notice at a sign-in as long as the scope lasts, because another notice shows the outcome. */
  muteWhile(scope: Scope): void;
}

/** The texts on an unknown outcome. A customer who reads "failed", or nothing, would pay again. The parameter says where they can check. */
export const PROCESSING_NOTICES = {
  payment: (whereToCheck = checkBalance()) => `${getText("r.waitResult")}. ${whereToCheck}`,
  order: (whereToCheck = checkFirst()) =>
    `${say("Yêu cầu của Quý khách đang được xử lý.", "Your request is being processed.")} ${whereToCheck}`,
};

type Kind = keyof typeof PROCESSING_NOTICES;

const checkBalance = () =>
  say("Quý khách vui lòng xem lại số dư trước khi giao dịch lại.", "Please look at your balance before you try again.");

const checkFirst = () =>
  say("Quý khách vui lòng kiểm tra trước khi thực hiện lại.", "Please look whether it has been done before you try again.");

/** The key under which native stores the marks. */
const STORE_KEY = "unsettled";

let marks = readStoredMarks();

/**
 * Stores that a payment or order is being sent. Later sign-ins tell the customer that it is being processed, until the returned `markRead`
 * runs or they close that notice.
 */
export function storeUnreadOutcome(kind: Kind): UnreadOutcome {
  const mark = removeOnceRead({ customer: user().userName, kind, at: Date.now(), unread: beginScope(), muted: sessionScope() });
  storeMarks([...marks, mark]);
  return {
    markRead: mark.unread.end,
    muteWhile(scope) {
      mark.muted = scope;
    },
  };
}

/** In ms. A success that was in sight for so long has been read. */
const READ_AFTER = 1000;
const CHECK_INTERVAL = 200;

/**
 * Runs `markRead` a second after a success has appeared, even if the customer has left it by then, but not if they have signed out. Time in
 * the background, or below a dialog that was open at the call, doesn't count.
 */
export function whenSuccessRead(markRead: () => void): void {
  const [session, dialogAbove] = [sessionScope(), topDialog()];
  // Dialogs that open later don't count: native may never report that the back key has closed one
  const isOutOfSight = () => document.hidden || dialogAbove?.isOver() === false;
  const check = (inSightFor: number) => {
    if (session.isOver()) return;
    if (inSightFor >= READ_AFTER) markRead();
    else setTimeout(() => check(isOutOfSight() ? 0 : inSightFor + CHECK_INTERVAL), CHECK_INTERVAL);
  };
  whenInterruptible(() => check(0));
}

/**
 * After a sign-in, adds a notice "being processed" for each payment and order of earlier sessions whose outcome the customer hasn't read.
 * Call `showUnclosedNotice` to show them, or the next tap only does that. The notices end with the session, so each sign-in adds them anew.
 */
export function addUnreadOutcomeNotices(): void {
  for (const mark of marks) {
    const { customer, kind, at, unread, muted } = mark;
    if (customer !== user().userName || muted?.isOver() === false) continue;
    mark.muted = sessionScope();
    const text = `${formatDate(new Date(at), "HH:mm dd/MM/yyyy")}: ${PROCESSING_NOTICES[kind]()}`;
    addPersistentNotice(text, { label: getText("common.close"), handler: unread.end }, beginScope(sessionScope(), unread));
  }
}

function removeOnceRead(mark: Mark): Mark {
  mark.unread.whenOver(() => storeMarks(marks.filter((other) => other !== mark)));
  return mark;
}

function storeMarks(newMarks: Mark[]): void {
  marks = newMarks;
  setAppPreference(STORE_KEY, JSON.stringify(newMarks.map(({ customer, kind, at }) => ({ customer, kind, at }))));
}

/** Reads the marks that were stored before the page was reloaded. */
function readStoredMarks(): Mark[] {
  const stored = tryParseJSON(getAppPreference(STORE_KEY));
  const records = isArray(stored) ? (stored as (Omit<Mark, "unread"> | null)[]) : [];
  return records.flatMap((record) =>
    record && ownValue(PROCESSING_NOTICES, record.kind) ? removeOnceRead({ ...record, unread: beginScope() }) : [],
  );
}

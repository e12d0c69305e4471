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

interface Unsettled {
  customer: string;
  kind: Kind;
  /** When it was sent. */
  at: number;
  /** Ends when the mark is removed. */
  life: Scope;
  /** While this lasts, a page or a notice shows the outcome, and a sign-in adds no notice. */
  quietIn?: Scope;
}

export interface Mark {
  /** Removes the mark: the customer has read the outcome. */
  settle(): void;
  /** Keeps the next sign-ins from adding a notice as long as the scope lasts, because another notice shows the outcome. */
  keepQuietIn(scope: Scope): void;
}

/** The texts on an unknown outcome. A customer who reads "failed", or nothing, would pay again. `look` says where they can check. */
export const NOTICES = {
  payment: (look = lookAtBalance()) => `${getText("r.waitResult")}. ${look}`,
  order: (look = lookFirst()) => `${say("Yêu cầu của Quý khách đang được xử lý.", "Your request is being processed.")} ${look}`,
};

type Kind = keyof typeof NOTICES;

const lookAtBalance = () =>
  say("Quý khách vui lòng xem lại số dư trước khi giao dịch lại.", "Please look at your balance before you try again.");

const lookFirst = () =>
  say("Quý khách vui lòng kiểm tra trước khi thực hiện lại.", "Please look whether it has been done before you try again.");

const KEPT = "unsettled";

let unsettled = readSaved();

/**
 * Stores a mark of a payment or order that is being sent. If its customer signs out or the page reloads before the mark is settled, they
 * read at their next sign-in that it is being processed.
 */
export function markUnsettled(kind: Kind): Mark {
  const one = removeWhenSettled({ customer: user().name, kind, at: Date.now(), life: beginScope(), quietIn: sessionScope() });
  saveUnsettled([...unsettled, one]);
  return {
    settle: one.life.end,
    keepQuietIn(scope) {
      one.quietIn = scope;
    },
  };
}

/** In ms. A receipt that was in sight for so long has been read. */
const READ_AFTER = 1000;
const LOOK_INTERVAL = 200;

/**
 * Runs `settle` once a success that is just being shown was in sight for a second, unless the customer signs out before. Time in the
 * background doesn't count, nor time under a dialog that was open before. Later dialogs are ignored: native may never report that the back
 * key has closed one.
 */
export function settleOnceRead(settle: () => void): void {
  const [session, above] = [sessionScope(), topDialog()];
  const isOutOfSight = () => document.hidden || above?.isOver() === false;
  const look = (inSightFor: number) => {
    if (session.isOver()) return;
    if (inSightFor >= READ_AFTER) settle();
    else setTimeout(() => look(isOutOfSight() ? 0 : inSightFor + LOOK_INTERVAL), LOOK_INTERVAL);
  };
  whenInterruptible(() => look(0));
}

/** Adds a notice for each unsettled payment and order of the customer who has just signed in. Call `showUnreadNotice` to show them. */
export function addUnsettledNotices(): void {
  for (const one of unsettled) {
    const { customer, kind, at, life, quietIn } = one;
    if (customer !== user().name || quietIn?.isOver() === false) continue;
    one.quietIn = sessionScope();
    const text = `${formatDate(new Date(at), "HH:mm dd/MM/yyyy")}: ${NOTICES[kind]()}`;
    addPersistentNotice(text, { label: getText("common.close"), handler: life.end }, beginScope(sessionScope(), life));
  }
}

function removeWhenSettled(one: Unsettled): Unsettled {
  one.life.whenOver(() => saveUnsettled(unsettled.filter((other) => other !== one)));
  return one;
}

function saveUnsettled(those: Unsettled[]): void {
  unsettled = those;
  setAppPreference(KEPT, JSON.stringify(those.map(({ customer, kind, at }) => ({ customer, kind, at }))));
}

/** Reads the marks that were stored before the page was reloaded. */
function readSaved(): Unsettled[] {
  const kept = tryParseJSON(getAppPreference(KEPT));
  const those = isArray(kept) ? (kept as (Omit<Unsettled, "life"> | null)[]) : [];
  return those.flatMap((one) => (one && ownValue(NOTICES, one.kind) ? removeWhenSettled({ ...one, life: beginScope() }) : []));
}

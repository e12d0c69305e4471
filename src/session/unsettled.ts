import { formatDate } from "../core/dates.ts";
import { beginScope, type Scope, sessionScope } from "../core/scope.ts";
import { entryOf, isArray, tryParseJSON } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "../native/store.ts";
import { addPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { topDialog, whenInterruptible } from "../screen/place/waiting.ts";
import { getText, say } from "../texts/texts.ts";
import { user } from "./user.ts";

// The marks that the phone keeps of payments and orders whose outcome their customer hasn't read. The table in backend/commit says
// what ends each

interface Unsettled {
  customer: string;
  kind: Kind;
  /** When it went out. */
  at: number;
  /** Over once it is settled. */
  life: Scope;
  /** As long as this lasts, a page or a notice brings them the outcome: a sign-in then says nothing of the mark. */
  quietIn?: Scope;
}

export interface Mark {
  /** Ends it: the customer has read what there is to know. */
  settle(): void;
  /** A notice has the outcome ready as long as that scope lasts, also across a sign-out. */
  keepQuietIn(scope: Scope): void;
}

/** What is said of it while nobody knows: whoever is told that it has failed, or nothing, does it again. `look` says where they find out. */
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
 * A payment or an order goes out. Should its customer sign out before the mark is settled, or the phone load the page anew, they read
 * at their next sign-in that it is being processed.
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

/** In ms: whoever has had a receipt before them for so long has read it. */
const READ_AFTER = 1000;
const A_LOOK = 200;

/**
 * A success has just come, and is being shown. No time counts while the app is in the background, or while a dialog stands that was
 * there already. One that comes later holds nothing up: left by the back key, it would never be heard of again.
 */
export function settleOnceRead(settle: () => void): void {
  const [session, above] = [sessionScope(), topDialog()];
  const isOutOfSight = () => document.hidden || above?.isOver() === false;
  const look = (inSightFor: number) => {
    if (session.isOver()) return;
    if (inSightFor >= READ_AFTER) settle();
    else setTimeout(() => look(isOutOfSight() ? 0 : inSightFor + A_LOOK), A_LOOK);
  };
  whenInterruptible(() => look(0));
}

/** The customer has signed in: has them read, with the next `showUnread`, what they have left unsettled. */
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

/** From before the page was loaded anew. */
function readSaved(): Unsettled[] {
  const kept = tryParseJSON(getAppPreference(KEPT));
  const those = isArray(kept) ? (kept as (Omit<Unsettled, "life"> | null)[]) : [];
  return those.flatMap((one) => (one && entryOf(NOTICES, one.kind) ? removeWhenSettled({ ...one, life: beginScope() }) : []));
}

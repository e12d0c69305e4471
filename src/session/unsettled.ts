import { formatDate } from "../core/dates.ts";
import { begin, type Scope, thisSession } from "../core/scope.ts";
import { entryOf, isArray, tryParseJSON } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "../native/store.ts";
import { mustRead } from "../screen/layers/mustRead.ts";
import { topDialog, whenFree } from "../screen/place/waiting.ts";
import { getText, say } from "../texts/texts.ts";
import { user } from "./user.ts";

/** Something of which its customer doesn't know yet what has become of it. */
interface Unsettled {
  customer: string;
  kind: Kind;
  /** When it went out. */
  at: number;
  /** Over once they know. */
  doubt: Scope;
  /** As long as it lasts, they learn it without this. */
  toldIn?: Scope;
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

let unsettled = readKept();

/**
 * It goes out. Should its customer sign out before they know what has become of it, or the phone load the page anew, they read so when
 * they sign in again. `settle` says that they know; `tellIn`, as long as what they are being told it.
 */
export function markUnsettled(kind: Kind): { settle(): void; tellIn(scope: Scope): void } {
  const one = watched({ customer: user().name, kind, at: Date.now(), doubt: begin(), toldIn: thisSession() });
  keep([...unsettled, one]);
  return {
    settle: one.doubt.end,
    tellIn(scope) {
      one.toldIn = scope;
    },
  };
}

/** In ms, with nothing over it: by then whoever has a receipt before them has read it. */
const READ_AFTER = 1000;
const A_LOOK = 200;

/** It has gone through, which the customer is about to read. Whoever signs out before they have hasn't. */
export function settleOnceRead(settle: () => void): void {
  const session = thisSession();
  const look = (read: number) => {
    if (session.isOver()) return;
    if (read >= READ_AFTER) settle();
    else setTimeout(() => look(topDialog() ? 0 : read + A_LOOK), A_LOOK);
  };
  whenFree(() => look(0));
}

/** The customer has signed in: has them read, with the next `showUnread`, what they have left unsettled. */
export function recallUnsettled(): void {
  for (const one of unsettled) {
    const { customer, kind, at, doubt, toldIn } = one;
    if (customer !== user().name || toldIn?.isOver() === false) continue;
    one.toldIn = thisSession();
    const text = `${formatDate(new Date(at), "HH:mm dd/MM/yyyy")}: ${NOTICES[kind]()}`;
    mustRead(text, { label: getText("common.close"), handler: doubt.end }, begin(thisSession(), doubt));
  }
}

function watched(one: Unsettled): Unsettled {
  one.doubt.whenOver(() => keep(unsettled.filter((other) => other !== one)));
  return one;
}

function keep(those: Unsettled[]): void {
  unsettled = those;
  setAppPreference(KEPT, JSON.stringify(those.map(({ customer, kind, at }) => ({ customer, kind, at }))));
}

/** From before the page was loaded anew. */
function readKept(): Unsettled[] {
  const kept = tryParseJSON(getAppPreference(KEPT));
  const those = isArray(kept) ? (kept as (Omit<Unsettled, "doubt"> | null)[]) : [];
  return those.flatMap((one) => (one && entryOf(NOTICES, one.kind) ? watched({ ...one, doubt: begin() }) : []));
}

import { begin, type Scope, thisSession } from "../core/scope.ts";
import { isArray, isObject, isString, tryParseJSON } from "../core/values.ts";
import { getAppPreference, setAppPreference } from "../native/store.ts";
import { mustRead } from "../screen/layers/mustRead.ts";
import { whenFree } from "../screen/place/waiting.ts";
import { getText } from "../texts/texts.ts";
import { user } from "./user.ts";

/** A transaction of which its customer doesn't know yet what has become of it. */
interface Unsettled {
  customer: string;
  /** What they read of it: neither its sum nor anything else of its own. */
  notice: string;
  /** Over once they know. */
  doubt: Scope;
  /** In which they learn it without this. */
  session?: Scope;
}

const KEPT = "unsettled";

let unsettled = readKept();

/**
 * A transaction goes out. Should its customer sign out before they know what has become of it, or the phone load the page anew, they
 * read the notice when they sign in again. Gives what is to be called once they know.
 */
export function markUnsettled(notice: string): () => void {
  const doubt = begin();
  keep([...unsettled, watched({ customer: user().name, notice, doubt, session: thisSession() })]);
  return doubt.end;
}

/** In ms: by then whoever has a receipt before them has read it. */
const READ_AFTER = 1000;

/** It has gone through, which the customer is about to read. */
export const settleOnceRead = (settle: () => void): void => whenFree(() => setTimeout(settle, READ_AFTER));

/** The customer has signed in: has them read, with the next `showUnread`, what they have left unsettled. */
export function recallUnsettled(): void {
  for (const one of unsettled) {
    const { customer, notice, doubt, session } = one;
    if (customer !== user().name || session?.isOver() === false) continue;
    one.session = thisSession();
    mustRead(notice, { label: getText("common.close"), handler: doubt.end }, begin(thisSession(), doubt));
  }
}

function watched(one: Unsettled): Unsettled {
  one.doubt.whenOver(() => keep(unsettled.filter((other) => other !== one)));
  return one;
}

function keep(those: Unsettled[]): void {
  unsettled = those;
  setAppPreference(KEPT, JSON.stringify(those.map(({ customer, notice }) => ({ customer, notice }))));
}

/** From before the page was loaded anew. */
function readKept(): Unsettled[] {
  const kept = tryParseJSON(getAppPreference(KEPT));
  const those: unknown[] = isArray(kept) ? kept : [];
  return those.flatMap((one) => {
    const { customer, notice } = isObject(one) ? one : {};
    return isString(customer) && isString(notice) ? [watched({ customer, notice, doubt: begin() })] : [];
  });
}

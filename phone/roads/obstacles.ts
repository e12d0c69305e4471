import type { Trouble } from "../bank/troubles.ts";
import type { Phone } from "../phone.ts";
import { signIn } from "../shell/home/login.ts";

/** An obstacle: one or two troubles that a payment or an order is tried with. */
export interface Obstacle {
  name: string;
  /**
   * Tried on a new phone, whose page changes still load their views. The customer also presses back as long as no receipt is
   * there.
   */
  needsFreshPhone?: boolean;
  /** Native can't show the message about the outcome. The customer looks for it with their next tap. */
  isDialogMissing?: boolean;
  /** While the customer waits for the outcome, they press the back key, or the place of their last tap, again and again. */
  impatientPress?: "back" | "tap";
  /** Prepares the troubles. Each function that it returns cancels one, and returns true if that hadn't happened yet. */
  setUp(phone: Phone): (() => boolean)[];
}

/** Calls whose answers the page doesn't wait for. */
const UNAWAITED = /^Platform|^DevicePlugin|^DownloadPlugin|countTimeout/;
/** Calls that the page makes all the time. They get one trouble for all of them together. */
const FREQUENT = /^LoadingPlugin|^KeyboardPlugin/;

/**
 * Makes obstacles of two troubles at once, for the calls from index `from` on. `decidingCall` is the request that pays or orders.
 */
export function makeDoubleObstacles(calls: string[], from: number, decidingCall: string): Obstacle[] {
  const last = calls.lastIndexOf(decidingCall);
  const beforeLast = countBefore(calls, last);
  return [
    { ...withoutDialog("none", decidingCall, beforeLast), isDialogMissing: true },
    ...(["back", "tap"] as const).map((impatientPress) => ({
      ...withBankTrouble("late", decidingCall, beforeLast),
      name: `${decidingCall}, late, and an impatient customer (${impatientPress})`,
      impatientPress,
    })),
    ...calls.flatMap((call, i) => {
      if (i < from || !isForBank(call)) return [];
      const after = countBefore(calls, i);
      // Each call gets one of the refusals, and another on other roads
      const refusal = REFUSALS[i % REFUSALS.length] ?? "failure";
      return [withoutDialog(refusal, call, after), goOfflineAt(call, after)];
    }),
  ];
}

const REFUSALS = ["goHome", "accessDenied", "failure"] as const;

/** The bank's answer has a trouble, and native fails to show the dialog about it. */
const withoutDialog = (trouble: Trouble, call: string, after: number): Obstacle => ({
  name: `${nameOf(call, after)}, ${trouble}, and no dialog about it`,
  setUp(phone) {
    let cancel = () => false;
    const onTrouble = () => {
      cancel = phone.next("failure", DIALOG);
    };
    // Not every trouble has a dialog, so it is no fault if this one never came
    return [phone.bank.next(trouble, call, after, onTrouble), () => cancel() && false];
  },
});

/** The phone loses its connection at this call, until the try is over. */
const goOfflineAt = (call: string, after: number): Obstacle => ({
  name: `${nameOf(call, after)}, no connection from there on`,
  setUp(phone) {
    const set = (online: boolean) => {
      phone.online = online;
      return false;
    };
    return [phone.bank.next("noConnection", call, after, () => set(false)), () => set(true)];
  },
});

const DIALOG = "SimpleDialogPlugin.show";

/** Returns how often the call at an index was made before it. */
const countBefore = (calls: string[], place: number): number =>
  calls.slice(0, place).filter((one) => one === calls[place]).length;

/**
 * Makes obstacles of one trouble: every trouble that each call from index `from` on can have. Payments also get answers without
 * amounts for earlier requests, and troubles for frequent calls. Orders needn't try those.
 */
export function makeObstacles(calls: string[], from: number, movesMoney: boolean): Obstacle[] {
  const aside = movesMoney ? calls.filter((call) => FREQUENT.test(call)) : [];
  return [
    ...calls.flatMap((call, i) => {
      if (FREQUENT.test(call) || UNAWAITED.test(call)) return [];
      const after = countBefore(calls, i);
      // Even roads with the same first steps have amounts of their own
      const lacking = movesMoney && isForBank(call) ? [withBankTrouble("noAmounts", call, after)] : [];
      return i < from ? lacking : [...lacking, ...troublesOf(call, after)];
    }),
    ...[...new Set(aside)].flatMap((call) => {
      const same = aside.filter((one) => one === call);
      return [atEvery(`${call}, always late`, "late", same), atEvery(`${call}, never`, "none", same)];
    }),
    atEvery("all twice", "twice", calls),
  ];
}

/**
 * Makes obstacles where the phone loads the page anew during a call, and the customer signs in again. The new page gets the
 * answer. `everywhere` tries each call since the confirmation, otherwise only the one that pays or orders.
 */
export function makeReloads(calls: string[], from: number, decidingCall: string, everywhere: boolean): Obstacle[] {
  const last = calls.lastIndexOf(decidingCall);
  return calls.flatMap((call, i) => {
    const isWanted = i === last || (everywhere && i >= from && !FREQUENT.test(call) && !UNAWAITED.test(call));
    return isWanted ? [reloadAt(call, countBefore(calls, i))] : [];
  });
}

const reloadAt = (call: string, after: number): Obstacle => ({
  name: `${nameOf(call, after)}, as the page is loaded anew`,
  setUp(phone) {
    const { customer } = phone;
    const signInAgain = () => customer && signIn(phone, customer.userName, customer.password);
    const onTrouble = () => {
      phone.screen.addEventListener("started", signInAgain, { once: true });
      phone.reload();
    };
    return [phone.next("late", call, after, onTrouble)];
  },
});

/** True if a call's name is that of a function of the bank. */
const isForBank = (call: string) => !call.includes(".");

const nameOf = (call: string, after: number) => (after ? `${call} (${after + 1})` : call);

const withBankTrouble = (trouble: Trouble, call: string, after: number): Obstacle => ({
  name: `${nameOf(call, after)}, ${trouble}`,
  setUp: ({ bank }) => [bank.next(trouble, call, after)],
});

/**
 * The bank refuses, and the dialog about it is unusual: on Android the customer leaves it by the back key, of which native says
 * nothing, and on an iPhone its text has markup.
 */
const refusedInOddDialog = (call: string, after: number): Obstacle => ({
  name: `${nameOf(call, after)}, refused in a dialog that says nothing of its end, or with markup`,
  setUp({ platform, bank, screen, back }) {
    if (platform === "iOS") return [bank.next("formatted", call, after)];
    return [bank.next("failure", call, after, () => screen.addEventListener("screenchange", back, { once: true }))];
  },
});

/** Makes an obstacle for each trouble that a call can have. */
function troublesOf(call: string, after: number): Obstacle[] {
  const byNative = (isForBank(call) ? (["tooLate"] as const) : (["failure", "late", "none"] as const)).map((trouble) => ({
    name: `${nameOf(call, after)}, ${trouble}`,
    needsFreshPhone: call === "AppPlugin.isNativeShow",
    isDialogMissing: call === DIALOG && trouble === "failure",
    setUp: (phone: Phone) => [phone.next(trouble, call, after)],
  }));
  if (!isForBank(call)) return byNative;
  const refusals = [withBankTrouble("failure", call, after), refusedInOddDialog(call, after)];
  return [...refusals, ...(["late", "none"] as const).map((trouble) => withBankTrouble(trouble, call, after)), ...byNative];
}

/** Makes an obstacle that gives the same trouble to many calls. */
const atEvery = (name: string, trouble: "late" | "none" | "twice", calls: string[]): Obstacle => ({
  name,
  setUp(phone) {
    const cancel = calls.map((call) => phone.next(trouble, call));
    // The trouble changes how many calls there are, so some may never come
    return [() => cancel.map((stop) => stop()).every(Boolean)];
  },
});

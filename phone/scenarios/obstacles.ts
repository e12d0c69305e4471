import type { Trouble } from "../bank/troubles.ts";
import type { Phone } from "../phone.ts";
import { signIn } from "../shell/home/login.ts";

/** One or two troubles with which a payment or an order is tried. */
export interface Obstacle {
  name: string;
  /** Needs a new phone, whose page still has to load its views. After the payment the customer presses back until the receipt opens. */
  needsNewPhone?: boolean;
  /** True if native can't show the dialog about the outcome. The customer then looks for the outcome with another tap. */
  isDialogMissing?: boolean;
  /** What the customer presses again and again while they wait for the outcome: the back key, or the place of their last tap. */
  impatientPress?: "back" | "tap";
  /** Prepares the troubles. Each returned function cancels one of them, and returns true if it hasn't happened. */
  setUp(phone: Phone): (() => boolean)[];
}

/** Calls whose answers the page doesn't wait for. */
const UNAWAITED = /^Platform|^DevicePlugin|^DownloadPlugin|countTimeout/;
/** Calls that the page makes all the time. All of them together get one trouble. */
const FREQUENT = /^LoadingPlugin|^KeyboardPlugin/;

/**
 * Makes the obstacles of two troubles at once. `calls` are those that the page makes without a trouble, `decidingCall` is the one that
 * pays or orders, and calls before `firstIndex` get no trouble.
 */
export function makeDoubleObstacles(calls: string[], firstIndex: number, decidingCall: string): Obstacle[] {
  const last = calls.lastIndexOf(decidingCall);
  const beforeLast = countBefore(calls, last);
  return [
    { ...makeTroubleWithoutDialog("none", decidingCall, beforeLast), isDialogMissing: true },
    ...(["back", "tap"] as const).map((impatientPress) => ({
      ...makeBankTrouble("late", decidingCall, beforeLast),
      name: `${decidingCall}, late, and an impatient customer (${impatientPress})`,
      impatientPress,
    })),
    ...calls.flatMap((call, i) => {
      if (i < firstIndex || !isBankCall(call)) return [];
      const callsBefore = countBefore(calls, i);
      // Each call gets one of the refusals. In another scenario it gets another
      const refusal = REFUSALS[i % REFUSALS.length] ?? "failure";
      return [makeTroubleWithoutDialog(refusal, call, callsBefore), makeLostConnection(call, callsBefore)];
    }),
  ];
}

const REFUSALS = ["goHome", "accessDenied", "failure"] as const;

/** Gives the bank's answer to a call a trouble, and makes native fail to show the dialog about it. */
const makeTroubleWithoutDialog = (trouble: Trouble, call: string, callsBefore: number): Obstacle => ({
  name: `${describeCall(call, callsBefore)}, ${trouble}, and no dialog about it`,
  setUp(phone) {
    let cancel = () => false;
    const onTrouble = () => {
      cancel = phone.answerNext("failure", DIALOG);
    };
    // Not every trouble leads to a dialog, so it is no fault if native was never asked for one
    return [phone.bank.answerNext(trouble, call, callsBefore, onTrouble), () => cancel() && false];
  },
});

/** Takes the phone's connection away at a call, until the try is over. */
const makeLostConnection = (call: string, callsBefore: number): Obstacle => ({
  name: `${describeCall(call, callsBefore)}, no connection from there on`,
  setUp(phone) {
    const set = (online: boolean) => {
      phone.online = online;
      return false;
    };
    return [phone.bank.answerNext("noConnection", call, callsBefore, () => set(false)), () => set(true)];
  },
});

const DIALOG = "SimpleDialogPlugin.show";

/** Returns how often the call at an index had been made before. */
const countBefore = (calls: string[], index: number): number =>
  calls.slice(0, index).filter((call) => call === calls[index]).length;

/**
 * Makes an obstacle for each trouble that a call from `firstIndex` on can have. If the calls move money, there are also obstacles in which
 * amounts are missing from an answer, and some in which frequent calls get a trouble.
 */
export function makeObstacles(calls: string[], firstIndex: number, movesMoney: boolean): Obstacle[] {
  const frequentCalls = movesMoney ? calls.filter((call) => FREQUENT.test(call)) : [];
  return [
    ...calls.flatMap((call, i) => {
      if (FREQUENT.test(call) || UNAWAITED.test(call)) return [];
      const callsBefore = countBefore(calls, i);
      // Scenarios with the same first steps have different amounts
      const withoutAmounts = movesMoney && isBankCall(call) ? [makeBankTrouble("noAmounts", call, callsBefore)] : [];
      return i < firstIndex ? withoutAmounts : [...withoutAmounts, ...makeObstaclesFor(call, callsBefore)];
    }),
    ...[...new Set(frequentCalls)].flatMap((call) => {
      const same = frequentCalls.filter((other) => other === call);
      return [makeRepeatedTrouble(`${call}, always late`, "late", same), makeRepeatedTrouble(`${call}, never`, "none", same)];
    }),
    makeRepeatedTrouble("all twice", "twice", calls),
  ];
}

/**
 * Makes the obstacles in which the phone reloads the page during a call, and the customer signs in again. The new page gets the answer.
 * With `atEachCall` that happens at each call from `firstIndex` on, else only at the one that pays or orders.
 */
export function makeReloads(calls: string[], firstIndex: number, decidingCall: string, atEachCall: boolean): Obstacle[] {
  const last = calls.lastIndexOf(decidingCall);
  return calls.flatMap((call, i) => {
    const isWanted = i === last || (atEachCall && i >= firstIndex && !FREQUENT.test(call) && !UNAWAITED.test(call));
    return isWanted ? [makeReload(call, countBefore(calls, i))] : [];
  });
}

const makeReload = (call: string, callsBefore: number): Obstacle => ({
  name: `${describeCall(call, callsBefore)}, while the page is reloaded`,
  setUp(phone) {
    const { customer } = phone;
    const signInAgain = () => customer && signIn(phone, customer.userName, customer.password);
    const onTrouble = () => {
      phone.screen.addEventListener("started", signInAgain, { once: true });
      phone.reload();
    };
    return [phone.answerNext("late", call, callsBefore, onTrouble)];
  },
});

/** True if a call's name is that of a function of the bank. */
const isBankCall = (call: string) => !call.includes(".");

const describeCall = (call: string, callsBefore: number) => (callsBefore ? `${call} (${callsBefore + 1})` : call);

const makeBankTrouble = (trouble: Trouble, call: string, callsBefore: number): Obstacle => ({
  name: `${describeCall(call, callsBefore)}, ${trouble}`,
  setUp: ({ bank }) => [bank.answerNext(trouble, call, callsBefore)],
});

/**
 * Makes the bank refuse a call. On Android the customer leaves the dialog about it by the back key, which native doesn't report. On an
 * iPhone the dialog's text has HTML tags.
 */
const makeOddRefusal = (call: string, callsBefore: number): Obstacle => ({
  name: `${describeCall(call, callsBefore)}, refused, in a dialog that is left by the back key or has HTML tags`,
  setUp({ platform, bank, screen, back }) {
    if (platform === "iOS") return [bank.answerNext("formatted", call, callsBefore)];
    return [bank.answerNext("failure", call, callsBefore, () => screen.addEventListener("screenchange", back, { once: true }))];
  },
});

/** Makes the obstacles for all troubles that one call can have. */
function makeObstaclesFor(call: string, callsBefore: number): Obstacle[] {
  const byNative = (isBankCall(call) ? (["tooLate"] as const) : (["failure", "late", "none"] as const)).map((trouble) => ({
    name: `${describeCall(call, callsBefore)}, ${trouble}`,
    needsNewPhone: call === "AppPlugin.isNativeShow",
    isDialogMissing: call === DIALOG && trouble === "failure",
    setUp: (phone: Phone) => [phone.answerNext(trouble, call, callsBefore)],
  }));
  if (!isBankCall(call)) return byNative;
  const refusals = [makeBankTrouble("failure", call, callsBefore), makeOddRefusal(call, callsBefore)];
  return [...refusals, ...(["late", "none"] as const).map((trouble) => makeBankTrouble(trouble, call, callsBefore)), ...byNative];
}

/** Gives the same trouble to all of these calls. */
const makeRepeatedTrouble = (name: string, trouble: "late" | "none" | "twice", calls: string[]): Obstacle => ({
  name,
  setUp(phone) {
    const cancel = calls.map((call) => phone.answerNext(trouble, call));
    // With the trouble the page may make fewer calls
    return [() => cancel.map((stop) => stop()).every(Boolean)];
  },
});

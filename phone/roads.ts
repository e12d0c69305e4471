import { expect, test } from "vitest";
import type { FunctionName } from "../src/backend/functions.ts";
import type { Customer } from "./bank/customers.ts";
import { findControl, findText, readText, surfaces } from "./person/eyes.ts";
import { type Person, SETTLING_TIME, usePhone } from "./person.ts";
import type { Phone, Platform } from "./phone.ts";
import { makeDoubleObstacles, makeObstacles, makeReloads, type Obstacle } from "./roads/obstacles.ts";
import { callNameOf } from "./shell/connect.ts";

/** What a customer does to pay or order something by one service. */
interface CustomerSteps {
  platform?: Platform;
  /** The name of its tile on the phone's home screen. */
  service: string;
  /** Changes the first customer's record into that of the customer the service is for. Runs before each try. */
  as?(customer: Customer): void;
  /** Takes the steps from the tile to the page that the customer confirms. */
  toConfirmation(person: Person): Promise<void>;
  /** Another road takes the same steps to the confirmation: only what follows is tried with all troubles. */
  sharesWay?: boolean;
  /** The name of the button that confirms. */
  confirm: string;
  /** Confirms in another way than by a tap on that button. */
  confirmBy?(person: Person): Promise<void>;
  /** The service isn't offered to customers yet. */
  allServices?: boolean;
  /** A question that the app asks after that button. The customer agrees. */
  question?: RegExp;
  /** True if the payment needs no code, as small ones don't. */
  withoutCode?: boolean;
  /** A text of the receipt, or of the dialog that takes its place. */
  receipt: string | RegExp;
}

/** A road: all steps of a payment, from native's home screen to the receipt. */
export interface Road extends CustomerSteps {
  /**
   * Who is paid, by name and code, and from which source. The confirmation and the receipt must show it. Left out for votes,
   * which have neither page.
   */
  parties?: string[];
  /** What all accounts of the customer lose together, fees included, in đồng. Below 0 for money that comes in. */
  debit: number;
}

/** All steps of an order, which moves no money and needs no code. */
export interface Order extends CustomerSteps {
  /** The bank's function that carries it out. */
  orders: FunctionName;
  /** Ordering twice has the same effect as ordering once. */
  isRepeatable?: true;
  /** The order has no message of its own: the next page shows its success. */
  leadsOn?: true;
}

/** The message while it is unknown whether the money has moved. */
const PROCESSING_NOTICE = /đang được xử lý/;
/** The message for an earlier payment that succeeded after all. It names the amount, as there may be several. */
const LATE_SUCCESS_NOTICE = /^Giao dịch trước đó .* đã thành công/;
/**
 * How an impatient customer presses: every so many milliseconds, so often while the receipt is on screen, and so often at most.
 */
const PRESS_INTERVAL = 250;
const PRESSES_ON_RECEIPT = 3;
const MOST_PRESSES = 60;
const NO_OBSTACLE: Obstacle = { name: "nothing", setUp: () => [] };

/** In milliseconds. Each road is tried up to a hundred times. */
const LONGEST_TEST = 900_000;

/** Makes a test for each payment: whatever goes wrong on the way, it pays once at most, and the customer learns the outcome. */
export function tryRoads(roads: Road[]): void {
  test.each(roads)(
    "$service, $debit: whatever goes wrong on the way, it is paid once at most, and the customer learns the outcome",
    { timeout: LONGEST_TEST },
    async (road) => expect(await findFaults(road)).toEqual([]),
  );
}

/**
 * Makes a test for each order: whatever goes wrong after its confirmation, it is carried out once at most, and the customer
 * learns the outcome.
 */
export function tryOrders(orders: Order[]): void {
  test.each(orders)(
    "$service, $receipt: whatever goes wrong, it is carried out once at most, and the customer learns the outcome",
    { timeout: LONGEST_TEST },
    async (order) => expect(await findFaults(order)).toEqual([]),
  );
}

/**
 * Tries a payment or an order again and again, each time with another trouble at one of the page's calls to native or the bank,
 * or with two troubles at once. Returns all faults found: what was done twice or not shown, a screen that hangs, a phone that
 * can't be used any more.
 */
async function findFaults(road: Road | Order): Promise<string[]> {
  // The first try has no trouble. It uses the smallest phone with large text, to check that all amounts can be read
  let customer = await startCustomer(road, true);
  const faults = await customer.tryWith(NO_OBSTACLE);
  if (faults.length > 0) return faults;
  const obstacles = [...makeObstacles(...customer.confirmedCalls()), ...customer.pairs(), ...customer.reloads(), NO_OBSTACLE];
  const startAfresh = async () => {
    customer.leave();
    customer = await startCustomer(road);
  };
  await startAfresh();
  let last = NO_OBSTACLE;
  for (const obstacle of obstacles) {
    if (obstacle.needsFreshPhone && !("orders" in road)) await startAfresh();
    const found = await customer.tryWith(obstacle);
    if (found.length > 0) {
      await startAfresh();
      const alone = await customer.tryWith(obstacle);
      // A fault that a fresh phone doesn't have comes from the try before
      faults.push(...(alone.length > 0 ? alone : found.map((fault) => `after ${last.name}, ${fault}`)));
      if (alone.length > 0) await startAfresh();
    }
    last = obstacle;
  }
  customer.leave();
  return faults;
}

/** Signs a customer in on a new phone and returns what they can try there. */
async function startCustomer(road: Road | Order, largeText = false) {
  const messages: string[] = [];
  /** All texts that were on screen when the customer confirmed or agreed. */
  const seenAtConfirmation: string[] = [];
  const { platform, allServices, question, confirmBy } = road;
  const isOrder = "orders" in road;
  const { debit: expected, parties } = isOrder ? { debit: 1 } : road;
  const leadsOn = isOrder && road.leadsOn === true;
  const expectedText = isOrder ? "" : Math.abs(expected).toLocaleString("en");
  /** Makes the customer press back between the payment and its receipt: if that led away, they would pay again. */
  let pressesBackOnceDone = false;
  let impatientPress: Obstacle["impatientPress"];
  let before = 0;
  const hurried = (phone: Phone) => {
    const told = closeTopDialog(phone);
    seenAtConfirmation.push(...told);
    messages.push(...told.filter((text) => !question?.test(text)));
    if (pressesBackOnceDone && countDone() !== before && phone.front === "web" && !findText(phone, road.receipt)) phone.back();
  };
  const person = await usePhone({ platform, allServices, signedIn: true, largeText, hurried });
  const { phone, bank, tap, tapTwice, tapThere, see, skip, back, confirmWithCode, noticed } = person;
  /** Returns how much the customer has paid, or how often they have ordered, since the phone was started. */
  const countDone = () =>
    isOrder
      ? bank.done.filter((fn) => fn === road.orders).length
      : Object.values(bank.customers[0]?.balances ?? {}).reduce((sum, balance) => sum - balance, 0);
  let calls: string[] = [];
  /** The request that made the bank pay or carry out the order. */
  let decidingCall = "";
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    const was = countDone();
    const answer = await ask(fn, ...more);
    if (countDone() !== was) decidingCall = fn;
    return answer;
  };
  let callsBeforeConfirmation = 0;

  const confirm = async () => {
    if (confirmBy) await confirmBy(person);
    else await tapTwice(road.confirm);
    // The bank hasn't answered yet: this is still what the customer has confirmed
    seenAtConfirmation.push(...surfaces(phone).map(readText));
    if (!road.withoutCode && !isOrder) await confirmWithCode();
    if (impatientPress) await pressImpatiently(impatientPress === "back" ? phone.back : tapThere);
    await see(road.receipt);
  };

  /** Presses again and again, until the customer has seen the receipt or native's home screen, or gives up. */
  const pressImpatiently = async (press: () => void) => {
    const isThere = () => countDone() !== before && findText(phone, road.receipt) !== undefined;
    const isElsewhere = () => phone.front === "native" && phone.layers.length === 0;
    for (let [presses, seen] = [0, 0]; presses < MOST_PRESSES && !isElsewhere(); presses++) {
      await skip(PRESS_INTERVAL);
      // Each press closes a dialog, which comes again until the customer has read it
      if (isThere() && seen++ === PRESSES_ON_RECEIPT) return;
      // The customer agrees before pressing on
      if (question && findText(phone, question)) seenAtConfirmation.push(...closeTopDialog(phone));
      else press();
    }
  };

  /** Makes the customer look for the outcome by another tap: on an iPhone the button that confirms, on Android the back key. */
  const lookForOutcome = async () => {
    if (platform === "iOS") await tap(road.confirm);
    else await back();
    await skip(3000);
  };

  /** Checks that the page shows the amount, the payee and the source. */
  const checkFacts = async (...more: RegExp[]) => {
    if (!parties) return;
    for (const text of [expectedText, ...parties, ...more]) await see(text);
  };

  /** Saves the payee by every option of the receipt. Returns the requests that the bank didn't carry out. */
  const savePayee = async () => {
    const options = [...(phone.web.contentDocument?.querySelectorAll("#resultPage .saveInfoPayment") ?? [])];
    if (options.length === 0) return [];
    const [asked, carriedOut] = [bank.asked.length, bank.done.length];
    for (const { id } of options) await tap(`#${id}`);
    await tap("Lưu và quay lại");
    await see("Xin chào");
    return bank.asked.slice(asked).flatMap(({ fn }) => (bank.done.includes(fn, carriedOut) ? [] : [fn]));
  };

  /**
   * Goes back to native's home screen. Where the app lets them, a customer who doesn't know the outcome confirms once more on the
   * way. Returns a fault if the back key leads nowhere.
   */
  const goHome = async (knows: boolean) => {
    for (let presses = 0; phone.front === "web" || phone.layers.length > 0; presses++) {
      if (presses > 8) return "the back key doesn't lead home";
      if (!knows && phone.front === "web" && findControl(phone, road.confirm)) knows = await runUntilStopped(confirm);
      if (closeTopDialog(phone).length === 0) await back();
      await skip(1500);
    }
  };

  /** Adds to an error what the customer was told: a closed dialog may say why the next step failed. */
  const withMessages = (error: Error) => {
    throw new Error([error.message, "The customer was told:", ...messages].join("\n"), { cause: error });
  };

  async function tryWith({ name, setUp, needsFreshPhone = false, isDialogMissing, ...obstacle }: Obstacle): Promise<string[]> {
    const faults: string[] = [];
    const check = (isRight: boolean, fault?: string) => isRight || faults.push(`${name}: ${fault}`);
    bank.startOver();
    for (const customer of bank.customers.slice(0, 1)) road.as?.(customer);
    before = countDone();
    pressesBackOnceDone = needsFreshPhone;
    impatientPress = obstacle.impatientPress;
    const callsBefore = phone.calls.length;
    const cancel = setUp(phone);
    seenAtConfirmation.length = 0;
    messages.length = 0;

    const isClear = setUp === NO_OBSTACLE.setUp;
    const go = async () => {
      await tap(road.service);
      await road.toConfirmation(person);
      if (isClear) await checkFacts();
      if (isClear && parties) check(isConfirmPageOpen(phone), "the page that is confirmed isn't marked as a confirm-page");
      messages.length = 0;
      callsBeforeConfirmation = phone.calls.length - callsBefore;
      // On the way the same function may have answered a question of the page's
      if (isOrder) before = countDone();
      await confirm();
    };
    // Without a trouble every step must succeed, so its error fails the test, with all that is on screen
    await (isClear ? go().catch(withMessages) : runUntilStopped(go));
    calls = phone.calls.slice(callsBefore).map(callNameOf);
    pressesBackOnceDone = false;
    impatientPress = undefined;
    await skip(SETTLING_TIME);
    if (isDialogMissing) await runUntilStopped(lookForOutcome);
    while (phone.layers.length > 0) {
      const told = closeTopDialog(phone);
      messages.push(...told);
      if (told.length === 0) await back();
      await skip(3000);
    }
    if (isClear) await checkFacts(/FT\d+/);
    check(!cancel.map((stop) => stop()).some(Boolean), "the trouble hasn't happened");

    const doneOnce = countDone() - before;
    const isReceipt = (text: string) => text.search(road.receipt) >= 0;
    const hasReceipt = findText(phone, road.receipt) !== undefined || messages.some(isReceipt);
    const isTrue = (text: string) =>
      PROCESSING_NOTICE.test(text) || isReceipt(text) || (LATE_SUCCESS_NOTICE.test(text) && text.includes(expectedText));
    const isKnown = messages.every(isTrue) && (hasReceipt || messages.length > 0);
    check(!phone.loading, "the loading indicator is left on");
    check(doneOnce === 0 || doneOnce === expected, `${doneOnce} has been done in place of ${expected}`);
    check(doneOnce === 0 || isKnown || leadsOn, `done, but the customer reads "${messages.join(" | ")}"`);
    check(
      doneOnce === 0 || seenAtConfirmation.some((text) => text.includes(expectedText)),
      `done, but the customer hasn't been shown ${expectedText}`,
    );
    check(doneOnce !== 0 || !hasReceipt, "a receipt, but nothing has been done");
    if (isClear) for (const refused of await savePayee()) check(false, `the payee can't be saved: ${refused}`);
    const lost = await goHome(hasReceipt);
    check(!lost, lost);
    const mayRepeat = isOrder && road.isRepeatable;
    for (const notice of noticed()) check(false, notice);
    check(mayRepeat || [0, expected].includes(countDone() - before), `${countDone() - before} has been done after another try`);
    return faults;
  }

  return {
    tryWith,
    confirmedCalls: () => [calls, road.sharesWay || isOrder ? callsBeforeConfirmation : 0, !isOrder] as const,
    pairs: () => makeDoubleObstacles(calls, road.sharesWay || isOrder ? callsBeforeConfirmation : 0, decidingCall),
    reloads: () =>
      isOrder && road.isRepeatable ? [] : makeReloads(calls, callsBeforeConfirmation, decidingCall, !isOrder && !road.sharesWay),
    leave: phone.remove,
  };
}

/** Takes steps until one fails, and returns whether all have succeeded. */
const runUntilStopped = (steps: () => Promise<unknown>): Promise<boolean> =>
  steps().then(
    () => true,
    () => false,
  );

/**
 * True if the page on screen is marked as a confirmation, which ignores taps in its first second, or has fields that must be
 * filled in first. Either way nobody confirms by mistake.
 */
const isConfirmPageOpen = ({ web }: Phone): boolean =>
  web.contentDocument?.querySelector(".ui-page-active:is(.confirm-page, :has([data-role=content] input:not([readonly])))") !==
  null;

/** Closes the topmost dialog by its main button. Returns its text in a list, which is empty if there is no dialog. */
function closeTopDialog({ layers }: Phone): string[] {
  const dialog = layers.at(-1)?.element;
  const button = dialog?.querySelector<HTMLElement>(".buttons .main");
  if (!button) return [];
  button.click();
  return [dialog?.querySelector(".message")?.textContent ?? ""];
}

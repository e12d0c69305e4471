import { expect, test } from "vitest";
import type { FunctionName } from "../src/backend/functions.ts";
import type { Customer } from "./bank/customers.ts";
import { findControl, findText, findVisibleParts, readText } from "./person/find.ts";
import { type Person, SETTLING_TIME, usePhone } from "./person.ts";
import type { Phone, Platform } from "./phone.ts";
import { makeDoubleObstacles, makeObstacles, makeReloads, type Obstacle } from "./scenarios/obstacles.ts";
import { readCallName } from "./shell/connect.ts";

/** What a customer does to pay or order something with one service. */
interface CustomerSteps {
  platform?: Platform;
  /** The name of the tile, tab or button that the customer taps first, on native's home screen. */
  service: string;
  /** Changes the record of the bank's first customer, who takes the steps. Runs before each try. */
  prepareCustomer?(customer: Customer): void;
  /** Takes the steps after the tap on `service`, up to the page with the button that confirms. */
  goToConfirmation(person: Person): Promise<void>;
  /** True if another scenario has the same steps up to the confirmation. Only the steps after it are then tried with all troubles. */
  sharesFirstSteps?: boolean;
  /** The name or selector of the button that confirms. */
  confirmButton: string;
  /** Confirms in another way than by a tap on `confirmButton`. */
  confirmOtherwise?(person: Person): Promise<void>;
  /** True if customers don't have the service yet. */
  allServices?: boolean;
  /** The question that the app asks after a tap on `confirmButton`. The customer agrees. */
  question?: RegExp;
  /** True if the payment needs no one-time code. */
  needsNoCode?: boolean;
  /** A text of the receipt, or of the dialog that takes its place. */
  receipt: string | RegExp;
}

/** All steps of a payment, from native's home screen to the receipt. */
export interface PaymentScenario extends CustomerSteps {
  /** The payee's name and code, and the source. The confirmation and the receipt must show them. Left out for votes. */
  parties?: string[];
  /** How much money leaves the customer's sources, fees included, in đồng. Below 0 if money comes in. */
  debit: number;
}

/** All steps of an order, which moves no money and needs no one-time code. */
export interface OrderScenario extends CustomerSteps {
  /** The bank's function that carries out the order. */
  orderFunction: FunctionName;
  /** True if a second order does no harm. */
  isRepeatable?: true;
  /** True if no message says that the order has succeeded. Only the next page shows it. */
  hasNoMessage?: true;
}

/** The message when it is unknown whether the money has moved. */
const PROCESSING_NOTICE = /đang được xử lý/;
/** The message that an earlier payment has succeeded after all. It names the amount. */
const LATE_SUCCESS_NOTICE = /^Giao dịch trước đó .* đã thành công/;
/** Milliseconds between two presses of an impatient customer. */
const PRESS_INTERVAL = 250;
/** How often they press while the receipt is on screen, and how often in all, at most. */
const PRESSES_ON_RECEIPT = 3;
const MAX_PRESSES = 60;
const NO_OBSTACLE: Obstacle = { name: "nothing", setUp: () => [] };

/** In milliseconds. A scenario is tried up to a hundred times. */
const LONGEST_TEST = 900_000;

/** Makes a test for each payment, which tries it with every trouble. It may be paid only once, and the customer must learn the outcome. */
export function testPayments(scenarios: PaymentScenario[]): void {
  test.each(scenarios)(
    "$service, $debit: whatever goes wrong on the way, it is paid once at most, and the customer learns the outcome",
    { timeout: LONGEST_TEST },
    async (scenario) => expect(await findFaults(scenario)).toEqual([]),
  );
}

/**
 * Makes a test for each order, which tries the steps after its confirmation with every trouble. It may be carried out only once, and the
 * customer must learn the outcome.
 */
export function testOrders(orders: OrderScenario[]): void {
  test.each(orders)(
    "$service, $receipt: whatever goes wrong, it is carried out once at most, and the customer learns the outcome",
    { timeout: LONGEST_TEST },
    async (order) => expect(await findFaults(order)).toEqual([]),
  );
}

/**
 * Tries a payment or an order again and again, each time with one or two other troubles. Returns all faults found, such as a second
 * payment, an outcome that isn't shown or a screen that hangs.
 */
async function findFaults(scenario: PaymentScenario | OrderScenario): Promise<string[]> {
  // The first try has no trouble. It uses a small phone with large text, to check that all amounts can be read
  let customer = await startCustomer(scenario, true);
  const faults = await customer.tryWith(NO_OBSTACLE);
  if (faults.length > 0) return faults;
  const obstacles = [
    ...makeObstacles(...customer.callsToTry()),
    ...customer.doubleObstacles(),
    ...customer.reloadObstacles(),
    NO_OBSTACLE,
  ];
  const startOnNewPhone = async () => {
    customer.leave();
    customer = await startCustomer(scenario);
  };
  await startOnNewPhone();
  let last = NO_OBSTACLE;
  for (const obstacle of obstacles) {
    if (obstacle.needsNewPhone && !("orderFunction" in scenario)) await startOnNewPhone();
    const found = await customer.tryWith(obstacle);
    if (found.length > 0) {
      await startOnNewPhone();
      const alone = await customer.tryWith(obstacle);
      // If a new phone doesn't have the fault, it comes from the try before
      faults.push(...(alone.length > 0 ? alone : found.map((fault) => `after ${last.name}, ${fault}`)));
      if (alone.length > 0) await startOnNewPhone();
    }
    last = obstacle;
  }
  customer.leave();
  return faults;
}

/** Signs a customer in on a new phone. Returns `tryWith`, which tries the scenario there, and the obstacles to try. */
async function startCustomer(scenario: PaymentScenario | OrderScenario, largeText = false) {
  const messages: string[] = [];
  /** All texts that were on screen when the customer confirmed or agreed. */
  const seenAtConfirmation: string[] = [];
  const { platform, allServices, question, confirmOtherwise } = scenario;
  const isOrder = "orderFunction" in scenario;
  const { debit: expected, parties } = isOrder ? { debit: 1 } : scenario;
  const hasNoMessage = isOrder && scenario.hasNoMessage === true;
  const expectedText = isOrder ? "" : Math.abs(expected).toLocaleString("en");
  /** Makes the customer press back between the payment and its receipt. If that left the page, they would pay again. */
  let pressesBackOnceDone = false;
  let impatientPress: Obstacle["impatientPress"];
  let before = 0;
  const beforeSkip = (phone: Phone) => {
    const texts = closeTopDialog(phone);
    seenAtConfirmation.push(...texts);
    messages.push(...texts.filter((text) => !question?.test(text)));
    if (pressesBackOnceDone && countDone() !== before && phone.front === "web" && !findText(phone, scenario.receipt))
      phone.back();
  };
  const person = await usePhone({ platform, allServices, signedIn: true, largeText, beforeSkip });
  const { phone, bank, tap, tapTwice, tapSameSpot, see, skipTime, back, confirmWithCode, takeFaults } = person;
  /** Returns a number that grows by what the customer pays, or by 1 with each order that the bank carries out. */
  const countDone = () =>
    isOrder
      ? bank.carriedOut.filter((fn) => fn === scenario.orderFunction).length
      : Object.values(bank.customers[0]?.balances ?? {}).reduce((sum, balance) => sum - balance, 0);
  let calls: string[] = [];
  /** The request that made the bank pay or carry out the order. */
  let decidingCall = "";
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    const doneBefore = countDone();
    const answer = await ask(fn, ...more);
    if (countDone() !== doneBefore) decidingCall = fn;
    return answer;
  };
  let callsBeforeConfirmation = 0;

  const confirm = async () => {
    if (confirmOtherwise) await confirmOtherwise(person);
    else await tapTwice(scenario.confirmButton);
    // The bank hasn't answered yet, so the screen still shows what the customer has confirmed
    seenAtConfirmation.push(...findVisibleParts(phone).map(readText));
    if (!scenario.needsNoCode && !isOrder) await confirmWithCode();
    if (impatientPress) await pressImpatiently(impatientPress === "back" ? phone.back : tapSameSpot);
    await see(scenario.receipt);
  };

  /** Presses again and again, until the receipt or native's home screen is open or the customer gives up. */
  const pressImpatiently = async (press: () => void) => {
    const isReceiptOpen = () => countDone() !== before && findText(phone, scenario.receipt) !== undefined;
    const isHomeOpen = () => phone.front === "native" && phone.layers.length === 0;
    for (let [presses, seen] = [0, 0]; presses < MAX_PRESSES && !isHomeOpen(); presses++) {
      await skipTime(PRESS_INTERVAL);
      // Each press closes a dialog, which opens again until the customer has read it
      if (isReceiptOpen() && seen++ === PRESSES_ON_RECEIPT) return;
      // The customer answers a question before they press again
      if (question && findText(phone, question)) seenAtConfirmation.push(...closeTopDialog(phone));
      else press();
    }
  };

  /** Looks for the outcome by another tap: on an iPhone by the button that confirms, on Android by the back key. */
  const lookForOutcome = async () => {
    if (platform === "iOS") await tap(scenario.confirmButton);
    else await back();
    await skipTime(3000);
  };

  /** Checks that the page shows the amount, the payee and the source, and these other texts. */
  const checkFacts = async (...more: RegExp[]) => {
    if (!parties) return;
    for (const text of [expectedText, ...parties, ...more]) await see(text);
  };

  /** Saves the payee with all options of the receipt. Returns the functions of the bank that failed. */
  const savePayee = async () => {
    const options = [...(phone.web.contentDocument?.querySelectorAll("#resultPage .saveInfoPayment") ?? [])];
    if (options.length === 0) return [];
    const [requestsBefore, carriedOutBefore] = [bank.requests.length, bank.carriedOut.length];
    for (const { id } of options) await tap(`#${id}`);
    await tap("Lưu và quay lại");
    await see("Xin chào");
    return bank.requests.slice(requestsBefore).flatMap(({ fn }) => (bank.carriedOut.includes(fn, carriedOutBefore) ? [] : [fn]));
  };

  /**
   * Goes back to native's home screen. On the way a customer who doesn't know the outcome confirms again if the app lets them. Returns a
   * fault if the back key doesn't lead home.
   */
  const goHome = async (knowsOutcome: boolean) => {
    for (let presses = 0; phone.front === "web" || phone.layers.length > 0; presses++) {
      if (presses > 8) return "the back key doesn't lead home";
      if (!knowsOutcome && phone.front === "web" && findControl(phone, scenario.confirmButton))
        knowsOutcome = await succeeds(confirm);
      if (closeTopDialog(phone).length === 0) await back();
      await skipTime(1500);
    }
  };

  /** Adds the messages that the customer has read to an error. They may say why a step failed. */
  const withMessages = (error: Error) => {
    throw new Error([error.message, "The customer has read:", ...messages].join("\n"), { cause: error });
  };

  /** Takes all steps of the scenario with an obstacle. Returns the faults found. */
  async function tryWith({ name, setUp, needsNewPhone = false, isDialogMissing, ...obstacle }: Obstacle): Promise<string[]> {
    const faults: string[] = [];
    const check = (isRight: boolean, fault?: string) => isRight || faults.push(`${name}: ${fault}`);
    bank.reset();
    for (const customer of bank.customers.slice(0, 1)) scenario.prepareCustomer?.(customer);
    before = countDone();
    pressesBackOnceDone = needsNewPhone;
    impatientPress = obstacle.impatientPress;
    const callsBefore = phone.calls.length;
    const cancel = setUp(phone);
    seenAtConfirmation.length = 0;
    messages.length = 0;

    const isWithoutTrouble = setUp === NO_OBSTACLE.setUp;
    const takeSteps = async () => {
      await tap(scenario.service);
      await scenario.goToConfirmation(person);
      if (isWithoutTrouble) await checkFacts();
      if (isWithoutTrouble && parties)
        check(isConfirmPageOpen(phone), 'the confirmation has neither the class "confirm-page" nor a field to fill in');
      messages.length = 0;
      callsBeforeConfirmation = phone.calls.length - callsBefore;
      // The page may have sent a request to the same function before the confirmation
      if (isOrder) before = countDone();
      await confirm();
    };
    // Without a trouble every step must succeed, so an error fails the test
    await (isWithoutTrouble ? takeSteps().catch(withMessages) : succeeds(takeSteps));
    calls = phone.calls.slice(callsBefore).map(readCallName);
    pressesBackOnceDone = false;
    impatientPress = undefined;
    await skipTime(SETTLING_TIME);
    if (isDialogMissing) await succeeds(lookForOutcome);
    while (phone.layers.length > 0) {
      const texts = closeTopDialog(phone);
      messages.push(...texts);
      if (texts.length === 0) await back();
      await skipTime(3000);
    }
    if (isWithoutTrouble) await checkFacts(/FT\d+/);
    check(!cancel.map((stop) => stop()).some(Boolean), "the prepared trouble never happened");

    const done = countDone() - before;
    const outcome = isOrder ? `the order was carried out ${done} times` : `${done} đ were paid`;
    const isReceipt = (text: string) => text.search(scenario.receipt) >= 0;
    const hasReceipt = findText(phone, scenario.receipt) !== undefined || messages.some(isReceipt);
    const isRightMessage = (text: string) =>
      PROCESSING_NOTICE.test(text) || isReceipt(text) || (LATE_SUCCESS_NOTICE.test(text) && text.includes(expectedText));
    const isKnown = messages.every(isRightMessage) && (hasReceipt || messages.length > 0);
    check(!phone.loading, "the loading indicator is still on");
    check(done === 0 || done === expected, `${outcome} instead of ${expected}`);
    check(done === 0 || isKnown || hasNoMessage, `${outcome}, but the customer has read "${messages.join(" | ")}"`);
    check(
      done === 0 || seenAtConfirmation.some((text) => text.includes(expectedText)),
      `${outcome}, but the confirmation hasn't shown ${expectedText}`,
    );
    check(done !== 0 || !hasReceipt, `there is a receipt, but ${outcome}`);
    if (isWithoutTrouble) for (const fn of await savePayee()) check(false, `the payee can't be saved, as ${fn} failed`);
    const homeFault = await goHome(hasReceipt);
    check(!homeFault, homeFault);
    const mayRepeat = isOrder && scenario.isRepeatable;
    for (const fault of takeFaults()) check(false, fault);
    check(
      mayRepeat || [0, expected].includes(countDone() - before),
      `${outcome} at first, and ${countDone() - before} in all after the customer had confirmed again`,
    );
    return faults;
  }

  return {
    tryWith,
    callsToTry: () => [calls, scenario.sharesFirstSteps || isOrder ? callsBeforeConfirmation : 0, !isOrder] as const,
    doubleObstacles: () =>
      makeDoubleObstacles(calls, scenario.sharesFirstSteps || isOrder ? callsBeforeConfirmation : 0, decidingCall),
    reloadObstacles: () =>
      isOrder && scenario.isRepeatable
        ? []
        : makeReloads(calls, callsBeforeConfirmation, decidingCall, !isOrder && !scenario.sharesFirstSteps),
    leave: phone.remove,
  };
}

/** Takes steps until one fails. Returns true if all have succeeded. */
const succeeds = (steps: () => Promise<unknown>): Promise<boolean> =>
  steps().then(
    () => true,
    () => false,
  );

/** True if the page on screen can't be confirmed by mistake: it ignores taps in its first second, or has fields to fill in first. */
const isConfirmPageOpen = ({ web }: Phone): boolean =>
  web.contentDocument?.querySelector(".ui-page-active:is(.confirm-page, :has([data-role=content] input:not([readonly])))") !==
  null;

/** Closes the topmost dialog by its main button. Returns a list with its text, or an empty list if there is no dialog. */
function closeTopDialog({ layers }: Phone): string[] {
  const dialog = layers.at(-1)?.element;
  const button = dialog?.querySelector<HTMLElement>(".buttons .main");
  if (!button) return [];
  button.click();
  return [dialog?.querySelector(".message")?.textContent ?? ""];
}

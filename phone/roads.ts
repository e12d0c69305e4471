import { expect, test } from "vitest";
import type { FunctionName } from "../src/backend/functions.ts";
import type { Customer } from "./bank/customers.ts";
import { findControl, findText, read, surfaces } from "./person/eyes.ts";
import { ALL_OVER, type Person, usePhone } from "./person.ts";
import type { Phone, Platform } from "./phone.ts";
import { type Obstacle, obstaclesAmong, pairsAmong, reloadsAmong } from "./roads/obstacles.ts";
import { questionOf } from "./shell/connect.ts";

/** How a customer has something done by one service. */
interface Way {
  platform?: Platform;
  /** Its tile on the phone's home screen. */
  service: string;
  /** For whom it is: the first customer is made one, each time before they set out. */
  as?(customer: Customer): void;
  /** From there to the page that the customer confirms. */
  toConfirmation(person: Person): Promise<void>;
  /** Another road leads there in the same way: only what follows is tried with all troubles. */
  sharesWay?: boolean;
  /** The button that confirms. */
  confirm: string;
  /** What confirms in place of a tap on it. */
  confirmBy?(person: Person): Promise<void>;
  /** It isn't offered yet. */
  allServices?: boolean;
  /** What the customer is asked, and agrees to, after that button. */
  question?: RegExp;
  /** Small payments need no code. */
  withoutCode?: boolean;
  /** What the receipt says, or the dialog in its place. */
  receipt: string | RegExp;
}

/** How they pay. */
export interface Road extends Way {
  /** Who is paid, by name and code, and from where: the confirmation says it, and the receipt proves it. Votes have neither page. */
  parties?: string[];
  /** What leaves the accounts that the customer pays from, fees included; below 0 what comes to them. */
  debit: number;
}

/** How they order what takes no code, and moves no money. */
export interface Order extends Way {
  /** The function that carries it out. */
  orders: FunctionName;
  /** Ordered twice it is the same as ordered once. */
  isRepeatable?: true;
  /** Only the page that it leads to tells of it. */
  leadsOn?: true;
}

/** What the customer is told when nobody knows whether the money has moved. */
const UNKNOWN = /đang được xử lý/;
/** And when it has moved after all. Several may have been made: this names its own. */
const LATE = /^Giao dịch trước đó .* đã thành công/;
/** An impatient thumb: how quickly it presses, how often on a receipt until its owner has seen that, and how often at all. */
const BETWEEN_PRESSES = 250;
const READ_AFTER = 3;
const MOST_PRESSES = 60;
const CLEAR: Obstacle = { name: "nothing", lay: () => [] };

/** A road is travelled up to a hundred times, which takes a busy machine a while. No journey waits for real time. */
const MANY_JOURNEYS = 900_000;

/** A test for each road. */
export function tryRoads(roads: Road[]): void {
  test.each(roads)(
    "$service, $debit: whatever goes wrong on the way, money moves once at most, and the customer knows it",
    { timeout: MANY_JOURNEYS },
    async (road) => expect(await findFaults(road)).toEqual([]),
  );
}

/** The same for each order. Only what follows its confirmation is tried with all troubles. */
export function tryOrders(orders: Order[]): void {
  test.each(orders)(
    "$service, $receipt: whatever goes wrong, it is carried out once at most, and the customer knows it",
    { timeout: MANY_JOURNEYS },
    async (order) => expect(await findFaults(order)).toEqual([]),
  );
}

/**
 * Travels a road again and again, each time with another trouble at one of the questions that the app asks of the bank or of
 * native, or with two that meet in life. Gives all that went wrong: what was done twice or unseen, a screen that hangs, a phone that
 * can't be used any more.
 */
async function findFaults(road: Road | Order): Promise<string[]> {
  // On the smallest phone, with large text
  let customer = await setOut(road, true);
  const faults = await customer.travel(CLEAR);
  if (faults.length > 0) return faults;
  const obstacles = [...obstaclesAmong(...customer.lastAsked()), ...customer.pairs(), ...customer.reloads(), CLEAR];
  const startAfresh = async () => {
    customer.leave();
    customer = await setOut(road);
  };
  await startAfresh();
  let last = CLEAR;
  for (const obstacle of obstacles) {
    if (obstacle.isWorstAtFirst && !("orders" in road)) await startAfresh();
    const found = await customer.travel(obstacle);
    if (found.length > 0) {
      await startAfresh();
      const alone = await customer.travel(obstacle);
      // What doesn't happen on a fresh phone comes from the journey before
      faults.push(...(alone.length > 0 ? alone : found.map((fault) => `after ${last.name}, ${fault}`)));
      if (alone.length > 0) await startAfresh();
    }
    last = obstacle;
  }
  customer.leave();
  return faults;
}

/** A customer with a phone of their own. */
async function setOut(road: Road | Order, largeText = false) {
  const heard: string[] = [];
  /** What stood before them at their taps that confirm. */
  const agreedTo: string[] = [];
  const { platform, allServices, question, confirmBy } = road;
  const isOrder = "orders" in road;
  const { debit: whole, parties } = isOrder ? { debit: 1 } : road;
  const leadsOn = isOrder && road.leadsOn === true;
  const figure = isOrder ? "" : Math.abs(whole).toLocaleString("en");
  /** Presses back once it has been done and no receipt is there: whoever then gets away pays again. */
  let isImpatient = false;
  let thumb: Obstacle["thumb"];
  let before = 0;
  const hurried = (phone: Phone) => {
    const told = putAway(phone);
    agreedTo.push(...told);
    heard.push(...told.filter((text) => !question?.test(text)));
    if (isImpatient && done() !== before && phone.front === "web" && !findText(phone, road.receipt)) phone.back();
  };
  const person = await usePhone({ platform, allServices, signedIn: true, largeText, hurried });
  const { phone, bank, tap, tapTwice, tapThere, see, skip, back, confirmWithCode, noticed } = person;
  /** How much has been paid, or how often it has been ordered, since the phone was started. */
  const done = () =>
    isOrder
      ? bank.done.filter((fn) => fn === road.orders).length
      : Object.values(bank.customers[0]?.balances ?? {}).reduce((sum, balance) => sum - balance, 0);
  let asked: string[] = [];
  /** The question by which it is done. */
  let settles = "";
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    const was = done();
    const answer = await ask(fn, ...more);
    if (done() !== was) settles = fn;
    return answer;
  };
  let atConfirmation = 0;

  const pay = async () => {
    if (confirmBy) await confirmBy(person);
    else await tapTwice(road.confirm);
    // Nothing has been answered yet
    agreedTo.push(...surfaces(phone).map(read));
    if (!road.withoutCode && !isOrder) await confirmWithCode();
    if (thumb) await pressOn(thumb === "back" ? phone.back : tapThere);
    await see(road.receipt);
  };

  /** Until they have read the receipt, see that they are elsewhere, or give up. */
  const pressOn = async (press: () => void) => {
    const isThere = () => done() !== before && findText(phone, road.receipt) !== undefined;
    const isElsewhere = () => phone.front === "native" && phone.layers.length === 0;
    for (let [presses, seen] = [0, 0]; presses < MOST_PRESSES && !isElsewhere(); presses++) {
      await skip(BETWEEN_PRESSES);
      // A dialog goes with each press, and comes again until it is read
      if (isThere() && seen++ === READ_AFTER) return;
      // They agree first
      if (question && findText(phone, question)) agreedTo.push(...putAway(phone));
      else press();
    }
  };

  /** Half of them by the back key. */
  const lookForIt = async () => {
    if (platform === "iOS") await tap(road.confirm);
    else await back();
    await skip(3000);
  };

  /** How much leaves, to whom and from where. */
  const seeFacts = async (...more: RegExp[]) => {
    if (!parties) return;
    for (const text of [figure, ...parties, ...more]) await see(text);
  };

  /** Keeps whom they have paid in every way that the receipt offers. Gives what the bank is asked to do and doesn't. */
  const keepPayee = async () => {
    const options = [...(phone.web.contentDocument?.querySelectorAll("#resultPage .saveInfoPayment") ?? [])];
    if (options.length === 0) return [];
    const [asked, carriedOut] = [bank.asked.length, bank.done.length];
    for (const { id } of options) await tap(`#${id}`);
    await tap("Lưu và quay lại");
    await see("Xin chào");
    return bank.asked.slice(asked).flatMap(({ fn }) => (bank.done.includes(fn, carriedOut) ? [] : [fn]));
  };

  /** The way back, on which they do it once more wherever they are let, unless they know that it is done. */
  const goHome = async (knows: boolean) => {
    for (let presses = 0; phone.front === "web" || phone.layers.length > 0; presses++) {
      if (presses > 8) return "the back key doesn't lead home";
      if (!knows && phone.front === "web" && findControl(phone, road.confirm)) knows = await attempt(pay);
      if (putAway(phone).length === 0) await back();
      await skip(1500);
    }
  };

  async function travel({ name, lay, isWorstAtFirst = false, isHidden, ...obstacle }: Obstacle): Promise<string[]> {
    const faults: string[] = [];
    const check = (isRight: boolean, fault?: string) => isRight || faults.push(`${name}: ${fault}`);
    bank.startOver();
    for (const customer of bank.customers.slice(0, 1)) road.as?.(customer);
    before = done();
    isImpatient = isWorstAtFirst;
    thumb = obstacle.thumb;
    const callsBefore = phone.calls.length;
    const callOff = lay(phone);
    agreedTo.length = 0;
    heard.length = 0;

    const isClear = lay === CLEAR.lay;
    const go = async () => {
      await tap(road.service);
      await road.toConfirmation(person);
      if (isClear) await seeFacts();
      if (isClear && parties) check(canBeRead(phone), "the page that is confirmed isn't marked as a confirm-page");
      heard.length = 0;
      atConfirmation = phone.calls.length - callsBefore;
      // The same function may have answered a question on the way
      if (isOrder) before = done();
      await pay();
    };
    // Where nothing stands in the way, whatever stops them is told with all that is on the screen
    await (isClear ? go() : attempt(go));
    asked = phone.calls.slice(callsBefore).map(questionOf);
    isImpatient = false;
    thumb = undefined;
    await skip(ALL_OVER);
    if (isHidden) await attempt(lookForIt);
    while (phone.layers.length > 0) {
      const told = putAway(phone);
      heard.push(...told);
      if (told.length === 0) await back();
      await skip(3000);
    }
    if (isClear) await seeFacts(/FT\d+/);
    check(!callOff.map((stop) => stop()).some(Boolean), "hasn't been met");

    const extent = done() - before;
    const isReceipt = (text: string) => text.search(road.receipt) >= 0;
    const hasReceipt = findText(phone, road.receipt) !== undefined || heard.some(isReceipt);
    const isTrue = (text: string) => UNKNOWN.test(text) || isReceipt(text) || (LATE.test(text) && text.includes(figure));
    const isKnown = heard.every(isTrue) && (hasReceipt || heard.length > 0);
    check(!phone.loading, "the loading indicator is left on");
    check(extent === 0 || extent === whole, `${extent} has been done in place of ${whole}`);
    check(extent === 0 || isKnown || leadsOn, `done, but the customer hears "${heard.join(" | ")}"`);
    check(extent === 0 || agreedTo.some((text) => text.includes(figure)), `done, but the customer hasn't been shown ${figure}`);
    check(extent !== 0 || !hasReceipt, "a receipt, but nothing has been done");
    if (isClear) for (const refused of await keepPayee()) check(false, `the payee can't be kept: ${refused}`);
    const lost = await goHome(hasReceipt);
    check(!lost, lost);
    const mayRepeat = isOrder && road.isRepeatable;
    for (const notice of noticed()) check(false, notice);
    check(mayRepeat || [0, whole].includes(done() - before), `${done() - before} has been done after another try`);
    return faults;
  }

  return {
    travel,
    lastAsked: () => [asked, road.sharesWay || isOrder ? atConfirmation : 0, !isOrder] as const,
    pairs: () => pairsAmong(asked, road.sharesWay || isOrder ? atConfirmation : 0, settles),
    reloads: () =>
      isOrder && road.isRepeatable ? [] : reloadsAmong(asked, atConfirmation, settles, !isOrder && !road.sharesWay),
    leave: phone.remove,
  };
}

/** As far as it goes, which may be to the end: wherever the customer is stopped, they look around. */
const attempt = (steps: () => Promise<unknown>): Promise<boolean> =>
  steps().then(
    () => true,
    () => false,
  );

/** A confirmation takes no tap in its first second. Where something has to be filled in first, nobody confirms by a slip. */
const canBeRead = ({ web }: Phone): boolean =>
  web.contentDocument?.querySelector(".ui-page-active:is(.confirm-page, :has([data-role=content] input:not([readonly])))") !==
  null;

/** Reads the dialog on top and closes it by its main button. */
function putAway({ layers }: Phone): string[] {
  const dialog = layers.at(-1)?.element;
  const button = dialog?.querySelector<HTMLElement>(".buttons .main");
  if (!button) return [];
  button.click();
  return [dialog?.querySelector(".message")?.textContent ?? ""];
}

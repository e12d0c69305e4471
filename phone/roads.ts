import { expect, test } from "vitest";
import { findControl, findText, read, surfaces } from "./person/eyes.ts";
import { type Person, usePhone } from "./person.ts";
import type { Phone, Platform } from "./phone.ts";
import { type Obstacle, obstaclesAmong, unknownAndUnseen } from "./roads/obstacles.ts";
import { questionOf } from "./shell/connect.ts";

/** How a customer pays for one service. */
export interface Road {
  platform?: Platform;
  /** Its tile on the phone's home screen. */
  service: string;
  /** From there to the page that the customer confirms. */
  toConfirmation(person: Person): Promise<void>;
  /** Another road leads there in the same way: only what follows is tried with all troubles. */
  sharesWay?: boolean;
  /** The button that confirms. */
  confirm: string;
  /** It isn't offered yet. */
  allServices?: boolean;
  /** What the customer is asked, and agrees to, after that button. */
  question?: RegExp;
  /** Small payments need no code. */
  withoutCode?: boolean;
  /** What the receipt says. */
  receipt: string | RegExp;
  /** Who is paid, by name and code, and from where: the confirmation says it, and the receipt proves it. Votes have neither page. */
  parties?: string[];
  /** What leaves the accounts that the customer pays from, fees included; below 0 what comes to them. */
  debit: number;
}

/** What the customer is told when nobody knows whether the money has moved. */
const UNKNOWN = /đang được xử lý/;
/** And when it has moved after all. Several may have been made: this names its own. */
const LATE = /^Giao dịch trước đó .* đã thành công/;
/** Any answer has come by then, and the app has given up whatever it waited for. */
const ALL_OVER = 330_000;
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

/**
 * Travels a road again and again, each time with another trouble at one of the questions that the app asks of the bank or of
 * native. Gives all that went wrong: money that moved twice or unseen, a screen that hangs, a phone that can't be used any more.
 */
async function findFaults(road: Road): Promise<string[]> {
  let customer = await setOut(road);
  const faults = await customer.travel(CLEAR);
  if (faults.length > 0) return faults;
  const obstacles = [...obstaclesAmong(...customer.lastAsked()), customer.worstCase(), CLEAR];
  const startAfresh = async () => {
    customer.leave();
    customer = await setOut(road);
  };
  let last = CLEAR;
  for (const obstacle of obstacles) {
    if (obstacle.isWorstAtFirst) await startAfresh();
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
async function setOut(road: Road) {
  const heard: string[] = [];
  /** What stood before them at their taps that confirm. */
  const agreedTo: string[] = [];
  const { platform, allServices, question } = road;
  /** Presses back once the money has moved and no receipt is there: whoever then gets away pays again. */
  let isImpatient = false;
  let before = 0;
  const hurried = (phone: Phone) => {
    const told = putAway(phone);
    agreedTo.push(...told);
    heard.push(...told.filter((text) => !question?.test(text)));
    if (isImpatient && worth() !== before && phone.front === "web" && !findText(phone, road.receipt)) phone.back();
  };
  const person = await usePhone({ platform, allServices, signedIn: true, hurried });
  const { phone, bank, tap, tapTwice, see, skip, back, confirmWithCode } = person;
  const worth = () => Object.values(bank.customers[0]?.balances ?? {}).reduce((sum, balance) => sum + balance, 0);
  let asked: string[] = [];
  /** The question that moves the money. */
  let settles = "";
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    const was = worth();
    const answer = await ask(fn, ...more);
    if (worth() !== was) settles = fn;
    return answer;
  };
  let atConfirmation = 0;

  const pay = async () => {
    await tapTwice(road.confirm);
    // Nothing has been answered yet
    agreedTo.push(...surfaces(phone).map(read));
    if (!road.withoutCode) await confirmWithCode();
    await see(road.receipt);
  };

  /** Half of them by the back key. */
  const lookForIt = async () => {
    if (platform === "iOS") await tap(road.confirm);
    else back();
    await skip(3000);
  };

  /** How much leaves, to whom and from where. */
  const seeFacts = async (...more: RegExp[]) => {
    if (!road.parties) return;
    for (const text of [Math.abs(road.debit).toLocaleString("en"), ...road.parties, ...more]) await see(text);
  };

  /** The way back, on which they pay once more wherever they are let. */
  const goHome = async () => {
    for (let presses = 0; phone.front === "web" || phone.layers.length > 0; presses++) {
      if (presses > 8) return "the back key doesn't lead home";
      if (phone.front === "web" && findControl(phone, road.confirm)) await attempt(pay);
      if (putAway(phone).length === 0) back();
      await skip(1500);
    }
  };

  async function travel({ name, lay, isWorstAtFirst = false, isHidden }: Obstacle): Promise<string[]> {
    const faults: string[] = [];
    const check = (isRight: boolean, fault?: string) => isRight || faults.push(`${name}: ${fault}`);
    bank.startOver();
    before = worth();
    isImpatient = isWorstAtFirst;
    const callsBefore = phone.calls.length;
    const callOff = lay(phone);
    agreedTo.length = 0;

    const isClear = lay === CLEAR.lay;
    const go = async () => {
      await tap(road.service);
      await road.toConfirmation(person);
      if (isClear) await seeFacts();
      heard.length = 0;
      atConfirmation = phone.calls.length - callsBefore;
      await pay();
    };
    // Where nothing stands in the way, whatever stops them is told with all that is on the screen
    await (isClear ? go() : attempt(go));
    asked = phone.calls.slice(callsBefore).map(questionOf);
    isImpatient = false;
    await skip(ALL_OVER);
    if (isHidden) await attempt(lookForIt);
    while (phone.layers.length > 0) {
      const told = putAway(phone);
      heard.push(...told);
      if (told.length === 0) back();
      await skip(3000);
    }
    if (isClear) await seeFacts(/FT\d+/);
    check(!callOff.some((stop) => stop()), "hasn't been met");

    const paid = before - worth();
    const hasReceipt = findText(phone, road.receipt) !== undefined;
    const figure = Math.abs(road.debit).toLocaleString("en");
    const isTrue = (text: string) => UNKNOWN.test(text) || (LATE.test(text) && text.includes(figure));
    const isKnown = heard.every(isTrue) && (hasReceipt || heard.length > 0);
    check(!phone.loading, "the loading indicator is left on");
    check(paid === 0 || paid === road.debit, `${paid} has been paid in place of ${road.debit}`);
    check(paid === 0 || isKnown, `paid, but the customer hears "${heard.join(" | ")}"`);
    check(paid === 0 || agreedTo.some((text) => text.includes(figure)), `paid, but the customer hasn't been shown ${figure}`);
    check(paid !== 0 || !hasReceipt, "a receipt, but nothing has been paid");
    const lost = await goHome();
    check(!lost, lost);
    check([0, road.debit].includes(before - worth()), `${before - worth()} has been paid after another try`);
    return faults;
  }

  return {
    travel,
    lastAsked: () => [asked, road.sharesWay ? atConfirmation : 0] as const,
    worstCase: () => unknownAndUnseen(settles, asked),
    leave: phone.remove,
  };
}

/** As far as it goes: wherever the customer is stopped, they look around. */
const attempt = (steps: () => Promise<unknown>): Promise<unknown> => steps().catch(() => {});

/** Reads the dialog on top and closes it by its main button. */
function putAway({ layers }: Phone): string[] {
  const dialog = layers.at(-1)?.element;
  const button = dialog?.querySelector<HTMLElement>(".buttons .main");
  if (!button) return [];
  button.click();
  return [dialog?.querySelector(".message")?.textContent ?? ""];
}

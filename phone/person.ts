import { expect, onTestFinished } from "vitest";
import { server } from "vitest/browser";
import type { FunctionName, RequestFields } from "../src/backend/functions.ts";
import type { Bank } from "./bank/bank.ts";
import { skipShortDelays } from "./later.ts";
import { makeClock } from "./person/clock.ts";
import { findControl, findField, findText, readText, surfaces } from "./person/eyes.ts";
import { press, pressAt, type Spot, typeInto } from "./person/hands.ts";
import { hold } from "./person/hold.ts";
import { makeJudge } from "./person/judge.ts";
import { waitBySkipping, waitInRealTime } from "./person/waitSteps.ts";
import { makeAmountCheck } from "./person/wholeAmounts.ts";
import { type Language, openPhone, type Phone, type Platform } from "./phone.ts";
import { signIn } from "./shell/home/login.ts";

interface PhoneSetup {
  platform?: Platform;
  language?: Language;
  /** Also opens the services that aren't offered to customers yet. */
  allServices?: boolean;
  /**
   * Uses the smallest phone with text at 200 %. The test then also fails for any amount that is cut or covered when a step sees
   * it.
   */
  largeText?: boolean;
  /** Signs in the bank's first customer. */
  signedIn?: boolean;
  /** Ends of file names. The page can't fetch these files as long as they are in the list. */
  missing?: string[];
  /** The name of a global of the browser to remove, as an older web view lacks it. */
  lacks?: string;
  /** The page has no localStorage and sessionStorage, as in an Android web view without DOM storage. */
  withoutStorage?: boolean;
  /** Runs with the page's window before any script of the page. */
  prepare?: (page: Window) => void;
  /**
   * Makes steps skip the page's time instead of waiting for it; no other time passes. Runs whenever a step hasn't found what it
   * looks for.
   */
  hurried?: (phone: Phone) => void;
}

/**
 * A customer with a phone in a test. Each step waits until what it needs is on screen, and fails the test if that never comes.
 */
export interface Person {
  phone: Phone;
  bank: Bank;
  /** Waits until a text is on screen. Returns the innermost element that shows it. */
  see(text: string | RegExp): Promise<Element>;
  /** Waits until a text is no longer on screen. */
  notSee(text: string | RegExp): Promise<void>;
  /**
   * Taps a control by its name, else an element with exactly that text, or the element of a selector such as "#id". On a page it
   * waits a second first, as the app ignores quicker taps.
   */
  tap(control: string): Promise<void>;
  /** Taps a control twice at once, as by mistake. */
  tapTwice(control: string): Promise<void>;
  /** Taps the place of the last tap again at once, whatever is there now. */
  tapThere(): void;
  /**
   * Types into a field, found by its label, else its placeholder, or by a selector. It replaces the old value, and "\n" presses
   * Enter.
   */
  type(field: string, value: string): Promise<void>;
  /** Calls one of the page's functions by its name, as native does. */
  native(name: string, ...params: unknown[]): void;
  /** Presses the phone's back key, after a second on the page. */
  back(): Promise<void>;
  /** Waits for a text message, removes it from the screen and returns the code in it. */
  otp(): Promise<string>;
  /** Enters the code from the text message on native's OTP screen and confirms. */
  confirmWithCode(): Promise<void>;
  /** Waits for a dialog with this text and closes it by its main button. */
  refused(reason: string | RegExp): Promise<void>;
  /** Returns all requests to a function of the bank, the latest last. */
  asked<F extends FunctionName>(fn: F): RequestFields<F>[];
  /** Holds back the bank's next answer of a function until the returned function is called. */
  hold(fn: FunctionName): () => void;
  /**
   * Loads the page anew, as a phone does that ran out of memory, and waits until it has started. The customer is signed out then.
   */
  reload(): Promise<void>;
  /** Skips so much of the page's time: its timers run, and its clock moves on. */
  skip(ms: number): Promise<void>;
  /**
   * Returns the faults found on screen since the last call: see `person/judge.ts`. Faults that the test doesn't fetch fail it at
   * its end.
   */
  noticed(): string[];
}

// In real milliseconds. Only a failing test waits so long, or one on a busy machine.
const LONGEST_WAIT = 30_000;
const LONGEST_START = 60_000;
/** How long the customer looks at a page before a tap, in milliseconds: the app ignores taps in the first second. */
const LOOK_TIME = 1001;
const AFTER_BACK_KEY = "after the back key";
/** Messages that tell the customer that the transaction book may be wrong about a card's repayment. */
const REPAYMENT_NOTICE = /thẻ nào đang được trả tự động|Thẻ chưa đăng ký trích nợ tự động|Yêu cầu của Quý khách đang được xử lý/;
/** Milliseconds after which every answer has come and the app has given up all waiting. */
export const SETTLING_TIME = 330_000;

/**
 * Opens a stand-in phone with a bank of its own, waits until the page has started, and returns the steps a customer can take. At
 * the end the test fails for errors in the phone's log and for faults on screen.
 */
export async function usePhone({
  platform,
  language,
  allServices,
  largeText,
  signedIn,
  missing = [],
  lacks = "",
  withoutStorage,
  prepare,
  hurried,
}: PhoneSetup = {}): Promise<Person> {
  const container = document.createElement("div");
  container.style.cssText = `position:relative;${largeText ? "width:360px;height:640px" : "width:390px;height:844px"}`;
  document.body.style.margin = "0";
  document.body.append(container);
  onTestFinished(() => container.remove());
  // Painting would take a fifth of the time, and nobody watches a headless browser
  if (server.config.browser.headless) (window.frameElement as HTMLElement).style.visibility = "hidden";

  const clock = makeClock(() => judge.check(lastAction));
  const phone = openPhone(container, {
    platform,
    language,
    allServices,
    textSize: largeText ? 200 : 100,
    app: "/app/index.html",
    storage: makeStorage(),
    later: skipShortDelays(clock.later),
    prepare(page) {
      Reflect.deleteProperty(page, lacks);
      prepare?.(page);
      // Several phones in one test share an address, but must not share storage
      Object.defineProperty(page, "localStorage", { value: withoutStorage ? null : pageStorage });
      Object.defineProperty(page, "sessionStorage", { value: withoutStorage ? null : makeStorage() });
      clock.install(page);
      Object.assign(page, { phoneFetches: clock.trackWork });
      // The browser would copy each line from process to process, and nobody reads them
      (page as typeof window).console.log = () => {};
      const fetch = page.fetch.bind(page);
      page.fetch = async (file, about) => {
        if (missing.some((name) => String(file).endsWith(name))) throw new TypeError("gone");
        return clock.trackWork(readToEnd(fetch(file, about)));
      };
    },
  });
  const pageStorage = makeStorage();
  onTestFinished(() => {
    const faults = phone.calls.filter(({ action, args }) => action === "log" && args[0] === "error");
    expect(faults.map(({ args }) => args[1])).toEqual([]);
  });
  /** The customer's last step, named in the faults that are found after it. */
  let lastAction = "at the start";
  const judge = makeJudge(phone, { isAnythingToCome: clock.isAnythingToCome, hasGoneBack: () => lastAction === AFTER_BACK_KEY });
  onTestFinished(async () => {
    if (phone.screen.isConnected) await clock.skip(phone.loading ? SETTLING_TIME : LOOK_TIME);
    expect(judge.noticed()).toEqual([]);
  });
  const misstatedAtFirst = phone.bank.customers.map(phone.bank.misstatedCards);
  onTestFinished(() => {
    const misstated = phone.bank.customers.flatMap((customer, i) =>
      phone.bank.misstatedCards(customer).filter((card) => !misstatedAtFirst[i]?.includes(card)),
    );
    const isTold = phone.calls.some(({ action, args }) => action === "show" && REPAYMENT_NOTICE.test(String(args[1])));
    expect(isTold ? [] : misstated, "cards whose entry says something else than the bank does, untold").toEqual([]);
  });
  const amounts = makeAmountCheck(phone);
  onTestFinished(() => expect([...amounts.broken]).toEqual([]));
  const checkAmounts = () => largeText && amounts.check();
  let code: string | undefined;
  phone.bank.onMessage((message) => {
    code = message.code;
  });

  /**
   * Calls `look` until it returns something other than a text, and returns that. A text says what is still missing, and is the
   * error in the end.
   */
  async function waitUntil<T>(
    look: () => T | string,
    waitStep = hurried ? waitBySkipping(clock.skip) : waitInRealTime(LONGEST_WAIT),
  ): Promise<T> {
    for (;;) {
      const found = look();
      if (typeof found !== "string") return found;
      hurried?.(phone);
      if (await waitStep()) continue;
      throw new Error(`${found}\nOn the screen:\n${surfaces(phone).map(readText).join("\n— under it —\n")}`);
    }
  }

  let lastTapped: Spot = { x: 0, y: 0 };
  const pressWhenFound = (find: () => Element | undefined, wanted: string) =>
    waitUntil(() => {
      const element = find();
      if (!element) return `There is no "${wanted}" to tap`;
      const place = press(phone, element);
      if (typeof place === "string") return `"${wanted}" can't be tapped: ${place}`;
      lastTapped = place;
      lastAction = `after the tap on "${wanted}"`;
      return { element };
    });

  async function see(text: string | RegExp): Promise<Element> {
    const found = await waitUntil(() => findText(phone, text) ?? `There is no ${JSON.stringify(String(text))}`);
    checkAmounts();
    return found;
  }

  async function tap(control: string): Promise<Element> {
    const waitForControl = () => waitUntil(() => findControl(phone, control) ?? `There is no "${control}" to tap`);
    for (let control = await waitForControl(); control.ownerDocument !== document; ) {
      await clock.skip(LOOK_TIME);
      const now = await waitForControl();
      if (now === control) break;
      control = now;
    }
    checkAmounts();
    return (await pressWhenFound(() => findControl(phone, control), control)).element;
  }

  async function type(field: string, value: string): Promise<void> {
    const { element } = await pressWhenFound(() => findField(phone, field), field);
    typeInto(element, value);
  }

  async function otp(): Promise<string> {
    const read = await waitUntil(() => (code ? { code } : "No text message has come"));
    phone.screen.querySelector(".banner")?.remove();
    code = undefined;
    return read.code;
  }

  const countStarts = () => phone.calls.filter(({ action }) => action === "wlCommonInitSuccess").length;
  const waitForStart = (before = 0) =>
    waitUntil(() => (countStarts() > before ? undefined : "The page has not started"), waitInRealTime(LONGEST_START));
  const { reload } = phone;
  phone.reload = () => {
    lastAction = "after the page was loaded anew";
    const before = countStarts();
    reload();
    clock.trackWork(waitForStart(before), false);
  };
  await waitForStart();
  // The page leaves the splash screen up for a while
  await clock.skip(500);
  await phone.ready;
  const pageLanguage = () => phone.web.contentDocument?.documentElement.lang;
  await waitUntil(
    () => (pageLanguage() === phone.language ? undefined : `The page speaks "${pageLanguage()}"`),
    waitInRealTime(LONGEST_START),
  );
  const [customer] = phone.bank.customers;
  if (signedIn && customer) signIn(phone, customer.userName, customer.password);
  if (hurried) clock.stop();

  return {
    phone,
    bank: phone.bank,
    see,
    notSee: (text) => waitUntil(() => (findText(phone, text) ? `There still is ${JSON.stringify(String(text))}` : undefined)),
    tap: async (control) => void (await tap(control)),
    tapTwice: async (control) => void press(phone, await tap(control)),
    tapThere: () => pressAt(phone, lastTapped),
    type,
    native(name, ...params) {
      lastAction = `after native's call of ${name}`;
      phone.call(name, ...params);
    },
    async back() {
      await clock.skip(LOOK_TIME);
      lastAction = AFTER_BACK_KEY;
      phone.back();
    },
    otp,
    async confirmWithCode() {
      const field = phone.say("Mã OTP", "OTP");
      // The code is read only once the OTP screen is open: an earlier message may still be there
      await pressWhenFound(() => findField(phone, field), field);
      await type(field, await otp());
      await tap(phone.say("Xác nhận", "Confirm"));
    },
    async refused(reason) {
      const dialog = (await see(reason)).closest("[role=dialog]");
      const button = dialog?.querySelector(".buttons button:is(.main, :only-of-type)");
      await pressWhenFound(() => button ?? undefined, `button of "${reason}"`);
    },
    asked: <F extends FunctionName>(fn: F) =>
      phone.bank.asked.flatMap((one) => (one.fn === fn ? [one.body as RequestFields<F>] : [])),
    hold: (fn) => hold(phone.bank, fn),
    async reload() {
      phone.reload();
      await clock.skip(0);
    },
    skip: clock.skip,
    noticed: judge.noticed,
  };
}

/** Reads a response to its end, so that its text and JSON are there at once. */
async function readToEnd(coming: Promise<Response>): Promise<Response> {
  const response = await coming;
  const text = await response.clone().text();
  return Object.assign(response, { text: async () => text, json: async () => JSON.parse(text) });
}

/** Returns an empty storage that only this phone's page uses. */
function makeStorage(): Storage {
  const held = new Map<string, string>();
  return {
    get length() {
      return held.size;
    },
    key: (index) => [...held.keys()][index] ?? null,
    getItem: (key) => held.get(key) ?? null,
    setItem: (key, value) => void held.set(key, String(value)),
    removeItem: (key) => void held.delete(key),
    clear: () => held.clear(),
  };
}

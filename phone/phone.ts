import type { StartFacts, ToNative, ToPage } from "../src/platform/messages.ts";
import { type Bank, makeBank } from "./bank/bank.ts";
import type { Customer } from "./bank/customers.ts";
import { type Later, later as laterByClock } from "./later.ts";
import "./phone.css";
import "./shell/home/home.css";
import "./shell/layers/layers.css";
import { connect, type NativeTrouble } from "./shell/connect.ts";
import { el } from "./shell/element.ts";
import { showBanner } from "./shell/home/banner.ts";
import { drawHome } from "./shell/home/home.ts";
import type { Layer } from "./shell/layers/layers.ts";
import { makePlugins } from "./shell/plugins.ts";
import { makeTroubles, type Troubles } from "./troubles.ts";

export type Platform = "Android" | "iOS";
export type Language = "vi" | "en";

export interface PhoneOptions {
  platform?: Platform;
  /** The address of the app's page. */
  app?: string;
  language?: Language;
  /** Also opens the services that aren't offered to customers yet. */
  allServices?: boolean;
  /** The text size that the customer has set for all apps, in percent. */
  textSize?: number;
  /** Keeps what must survive a restart of the phone. */
  storage?: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  /** Runs things later. Tests pass a clock that they can skip ahead. */
  later?: Later;
  /** Runs with the page's window before any script of the page. */
  prepare?: (page: Window) => void;
}

/** A stand-in phone. All of its state is in this object, so that several can run side by side. */
export interface Phone {
  readonly platform: Platform;
  readonly device: StartFacts;
  readonly storage: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  readonly bank: Bank;
  readonly later: Later;
  readonly screen: HTMLElement;
  readonly web: HTMLIFrameElement;
  /** Native's dialogs, lists and screens over the page, topmost last. */
  readonly layers: Layer[];
  /** All calls that the page has made to native, the latest last. */
  readonly calls: ToNative[];
  /** Requests by which the customer has confirmed something, with a code or without, and that the bank hasn't answered yet. */
  readonly unansweredCommits: Set<object>;
  /** Resolves when the page has started and the splash screen has gone. */
  readonly ready: Promise<void>;
  /** Removes the splash screen. */
  endSplash(): void;

  language: Language;
  textSize: number;
  customer?: Customer;
  front: "native" | "web";
  /** The index of the open tab on native's home screen. */
  tab: number;
  /** The number of unread notices on the bell. `badge` is the number on the app's icon. */
  unread: number;
  badge: number;
  online: boolean;
  loading: boolean;
  /** True if a soft keyboard opens when a field of the page gets the focus. */
  softKeyboard: boolean;

  /** Returns the text in the phone's language. */
  say(vi: string, en: string): string;
  /** Calls a function of the page by its name, as the native shell does. */
  call(name: string, ...params: unknown[]): void;
  /** Sends the page an answer, an event or a call. */
  send(message: ToPage): void;
  /**
   * Gives native's next answer a trouble, or the next one to a call such as "AppPlugin.sign". For the bank's answers see
   * `bank.next`.
   */
  next: Troubles<NativeTrouble>["next"];
  /** Puts native's own screens or the web view in front. */
  bringForward(front: "native" | "web"): void;
  /** Draws native's home screen anew after a change. While the page is in front, nothing happens until native is again. */
  refresh(): void;
  /** Fires "screenchange" on the screen: something new has appeared. */
  announceChange(): void;
  /**
   * Presses the back key. It closes the topmost layer if that may be left; without layers the page decides, or native's first tab
   * opens.
   */
  back(): void;
  /** Loads the page anew, as a phone does that ran out of memory. Native's own screens stay open. */
  reload(): void;
  /** Takes the phone off the test's page. */
  remove(): void;
}

/** Shows a stand-in phone with a bank of its own in an element, and opens the app's page on it. */
export function openPhone(container: HTMLElement, options: PhoneOptions = {}): Phone {
  const { platform = "Android", app = "/index.html", storage = localStorage, later = laterByClock } = options;
  const web = el("iframe", { class: "web", title: "Moravo" });
  const native = el("div", { class: "native" });
  const splash = el("div", { class: "splash" }, "Moravo");
  const screen = el("div", { class: "phone", "data-platform": platform }, web, native, el("div", { class: "layers" }), splash);
  let started = () => {};
  const ready = new Promise<void>((resolve) => {
    started = resolve;
  });

  const troubles = makeTroubles<NativeTrouble>();

  const phone: Phone = {
    platform,
    device: { ...DEVICES[platform], allServices: options.allServices ?? storage.getItem("phone.allServices") === "yes" },
    storage,
    bank: makeBank(later),
    later,
    screen,
    web,
    layers: [],
    calls: [],
    unansweredCommits: new Set(),
    ready,
    endSplash() {
      splash.remove();
      started();
    },

    language: options.language ?? (storage.getItem("phone.language") === "en" ? "en" : "vi"),
    textSize: options.textSize ?? 100,
    customer: undefined,
    front: "native",
    tab: 0,
    unread: 0,
    badge: 0,
    online: true,
    loading: false,
    softKeyboard: false,

    say: (vi, en) => (phone.language === "en" ? en : vi),
    call: (name, ...params) => phone.send({ action: "ExecJSHandler", data: { function: name, params } }),
    send: (message) => web.contentWindow?.PageDoor?.receive(JSON.stringify(message)),
    next: troubles.next,
    bringForward(front) {
      phone.front = front;
      native.hidden = front === "web";
      web.tabIndex = front === "web" ? 0 : -1;
      phone.refresh();
      if (front === "web") phone.announceChange();
    },
    refresh() {
      if (phone.front === "native") drawHome(phone, native);
    },
    announceChange: () => screen.dispatchEvent(new Event("screenchange")),
    back: () => goBack(phone),
    // A frame that is inserted again loads its page. `location.reload` would keep the old page alive until the new one has come
    reload: () => screen.prepend(web),
    remove: () => screen.remove(),
  };

  phone.bank.onMessage((message) => showBanner(phone, message));
  connect(phone, makePlugins(phone), troubles, options.prepare);
  phone.bringForward("native");
  container.append(screen);
  web.src = app;
  return phone;
}

const DEVICES: Record<Platform, StartFacts> = {
  Android: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "4.8.0" },
  iOS: { device: { platform: "iOS", version: "17.5", model: "iPhone" }, environment: "IPHONE", appVersion: "4.8.0" },
};

/** Closes the topmost layer, or passes the key to the page as an event, or opens native's first tab. */
function goBack(phone: Phone): void {
  const top = phone.layers.at(-1);
  if (top) {
    if (top.leavable) top.close();
  } else if (phone.front === "web") {
    phone.send({ event: "backbutton" });
  } else {
    phone.tab = 0;
    phone.refresh();
  }
}

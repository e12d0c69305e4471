import type { StartInfo, ToNative, ToPage } from "../src/platform/messages.ts";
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
  /** Includes the services that customers don't have yet. */
  allServices?: boolean;
  /** The text size that the customer has set for all apps, in percent. */
  textSize?: number;
  /** Stores what must survive a restart of the phone. */
  storage?: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  /** Runs a function after a delay. Tests pass one whose time they can skip. */
  later?: Later;
  /** Runs with the page's window before any script of the page. */
  preparePage?: (page: Window) => void;
}

/** A stand-in phone with native, the web view and the bank. Several can run side by side. */
export interface Phone {
  readonly platform: Platform;
  readonly device: StartInfo;
  readonly storage: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  readonly bank: Bank;
  readonly later: Later;
  readonly screen: HTMLElement;
  /** The web view, in which the app's page runs. */
  readonly web: HTMLIFrameElement;
  /** Native's dialogs, lists and screens over the page, topmost last. */
  readonly layers: Layer[];
  /** All calls that the page has made to native, the latest last. */
  readonly calls: ToNative[];
  /** This session's requests with a one-time code that the bank hasn't answered yet, except payments to online shops. */
  readonly unansweredCommits: Set<object>;
  /** Resolves when the page has started and the splash screen has gone. */
  readonly ready: Promise<void>;
  /** Removes the splash screen and resolves `ready`. */
  endSplash(): void;

  language: Language;
  /** In percent. After a change, call `applyTextSize`. */
  textSize: number;
  /** The customer who is signed in. */
  customer?: Customer;
  /** What is on screen: native's home screen or the web view. */
  front: "native" | "web";
  /** The index of the open tab on native's home screen. */
  tab: number;
  /** The number of unread notices that the bell shows. */
  unread: number;
  /** The number on the app's icon. */
  badge: number;
  online: boolean;
  /** True while the loading indicator is on. */
  loading: boolean;
  /** True if a soft keyboard opens when a field of the page gets the focus. */
  softKeyboard: boolean;

  /** Returns the text in the phone's language. */
  say(vi: string, en: string): string;
  /** Calls a published function of the page by its name, as native does. */
  callPage(name: string, ...params: unknown[]): void;
  /** Sends the page a message of native's: an answer, an event or a call. */
  sendToPage(message: ToPage): void;
  /**
   * Prepares a trouble for the next call to native, or for the next one with a name, such as "AppPlugin.sign". A request to the bank has
   * the name of the bank's function. Except with "failure", native still carries out the call.
   */
  answerNext: Troubles<NativeTrouble>["answerNext"];
  /** Shows native's home screen or the web view. */
  bringForward(front: "native" | "web"): void;
  /** Draws native's home screen anew after a change. Does nothing while the web view is on screen. */
  refresh(): void;
  /** Fires "screenchange" on `screen`, as something new is on screen. */
  announceChange(): void;
  /**
   * Presses the back key. Closes the topmost layer, if the customer may leave it. Without layers, tells the page, or opens the first tab
   * of native's home screen.
   */
  back(): void;
  /** Reloads the page, as a phone that is short of memory does. Native's layers stay open. */
  reload(): void;
  /** Removes the phone from the document. */
  remove(): void;
}

/** Shows a stand-in phone with a bank of its own inside an element, and loads the app's page in its web view. */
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
    callPage: (name, ...params) => phone.sendToPage({ action: "ExecJSHandler", data: { function: name, params } }),
    sendToPage: (message) => web.contentWindow?.PageDoor?.receive(JSON.stringify(message)),
    answerNext: troubles.answerNext,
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
  connect(phone, makePlugins(phone), troubles, options.preparePage);
  phone.bringForward("native");
  container.append(screen);
  web.src = app;
  return phone;
}

const DEVICES: Record<Platform, StartInfo> = {
  Android: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "4.8.0" },
  iOS: { device: { platform: "iOS", version: "17.5", model: "iPhone" }, environment: "IPHONE", appVersion: "4.8.0" },
};

/** Does what the back key does: see `Phone.back`. */
function goBack(phone: Phone): void {
  const top = phone.layers.at(-1);
  if (top) {
    if (top.leavable) top.close();
  } else if (phone.front === "web") {
    phone.sendToPage({ event: "backbutton" });
  } else {
    phone.tab = 0;
    phone.refresh();
  }
}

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
import { showHome } from "./shell/home/home.ts";
import type { Layer } from "./shell/layers/layers.ts";
import { makePlugins } from "./shell/plugins.ts";
import { makeTroubles, type Troubles } from "./troubles.ts";

export type Platform = "Android" | "iOS";
export type Language = "vi" | "en";

export interface PhoneOptions {
  platform?: Platform;
  /** Address of the hosting page. */
  app?: string;
  language?: Language;
  /** Also opens the services that aren't offered to customers yet. */
  allServices?: boolean;
  /** In percent, as the customer has set it for all apps. */
  textSize?: number;
  /** Where the phone keeps what must survive a restart. */
  storage?: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  later?: Later;
  /** Called with the page's window before any script of the page runs. */
  prepare?: (page: Window) => void;
}

/** All that a phone knows stands in this one object, so that several can lie side by side. */
export interface Phone {
  readonly platform: Platform;
  readonly device: StartFacts;
  readonly storage: Pick<Storage, "getItem" | "setItem" | "removeItem">;
  readonly bank: Bank;
  readonly later: Later;
  readonly screen: HTMLElement;
  readonly web: HTMLIFrameElement;
  /** What lies over the screen, topmost last. */
  readonly layers: Layer[];
  /** All that the page has asked of native, the last one last. */
  readonly calls: ToNative[];
  /** What the session's customer has confirmed with a code, or without one, and the bank hasn't answered yet. */
  readonly moving: Set<object>;
  /** Resolves when the page has started and the splash screen has gone. */
  readonly ready: Promise<void>;
  endSplash(): void;

  language: Language;
  textSize: number;
  customer?: Customer;
  front: "native" | "web";
  /** The open tab of native's own screen. */
  tab: number;
  /** The count on the bell, and the one on the app's icon. */
  unread: number;
  badge: number;
  online: boolean;
  loading: boolean;
  /** Whether a soft keyboard comes up when a field of the page is focused. */
  softKeyboard: boolean;

  /** The text in the phone's language. */
  say(vi: string, en: string): string;
  /** Calls a function of the page by its name, as the native shell does. */
  call(name: string, ...params: unknown[]): void;
  send(message: ToPage): void;
  /** Makes native's next answer go wrong, or the next one to that question ("AppPlugin.sign"). The bank has its own troubles. */
  next: Troubles<NativeTrouble>["next"];
  bringForward(front: "native" | "web"): void;
  /** Draws native's own screen again, after something on it has changed. Behind the page it waits until it is back in front. */
  refresh(): void;
  /** Tells whoever waits for it that something has come onto the screen. */
  stirred(): void;
  /** The back key. */
  back(): void;
  /** Loads the page anew, as a phone does whose memory ran short. Native's own screens stay as they are. */
  reload(): void;
  remove(): void;
}

export function openPhone(place: HTMLElement, options: PhoneOptions = {}): Phone {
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
    moving: new Set(),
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
      if (front === "web") phone.stirred();
    },
    refresh() {
      if (phone.front === "native") showHome(phone, native);
    },
    stirred: () => screen.dispatchEvent(new Event("stir")),
    back: () => goBack(phone),
    // Put in its place again, a frame loads its page. By its own reload the old page would live on until the new one has come
    reload: () => screen.prepend(web),
    remove: () => screen.remove(),
  };

  phone.bank.onMessage((message) => showBanner(phone, message));
  connect(phone, makePlugins(phone), troubles, options.prepare);
  phone.bringForward("native");
  place.append(screen);
  web.src = app;
  return phone;
}

const DEVICES: Record<Platform, StartFacts> = {
  Android: { device: { platform: "Android", version: "14", model: "Android" }, environment: "ANDROID", appVersion: "4.8.0" },
  iOS: { device: { platform: "iOS", version: "17.5", model: "iPhone" }, environment: "IPHONE", appVersion: "4.8.0" },
};

/** What lies on top goes first. The page is asked once only: the key's own event, not a call beside it. */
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

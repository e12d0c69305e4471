import type { ToNative, ToPage } from "../../src/platform/messages.ts";
import type { Later } from "../later.ts";
import type { Phone } from "../phone.ts";
import type { Troubles } from "../troubles.ts";
import { signOut } from "./home/login.ts";
import { interceptLinks } from "./links.ts";
import { readBankFunction } from "./platform.ts";
import { asRecord, asText, type Plugins } from "./plugin.ts";

declare global {
  interface Window {
    /** Gives the app's page its `NativeDoor`. The page calls this before its own scripts run: see `door.js`. */
    phoneDoor?: (page: Window) => void;
    PageDoor?: { receive(text: string): void };
  }
}

/** Connects the app's page with native whenever the page loads. `prepare` then runs with the page's window, before its scripts. */
export function connect(
  phone: Phone,
  plugins: Plugins,
  troubles: Troubles<NativeTrouble>,
  prepare?: (page: Window) => void,
): void {
  // Several phones may be in one document, and each may get only the page in its own frame
  window.phoneDoor = (page) => page.frameElement?.dispatchEvent(new CustomEvent("door", { detail: page }));

  phone.web.addEventListener("door", (event) => {
    const page = (event as CustomEvent<Window>).detail;
    const door = {
      postMessage(text: string) {
        const call: ToNative = JSON.parse(text);
        answerCall(phone, plugins, call, troubles.take(readCallName(call)));
      },
    };
    interceptLinks(phone, page);
    Object.defineProperty(page.navigator, "userAgent", { value: USER_AGENT[phone.platform] });
    Object.assign(page, phone.platform === "iOS" ? { webkit: { messageHandlers: { NativeDoor: door } } } : { NativeDoor: door });
    prepare?.(page);
    // Nobody is signed in on a page that has just started
    signOut(phone);
  });
}

const USER_AGENT = {
  Android: "Mozilla/5.0 (Linux; Android 14) Mobile",
  iOS: "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Mobile",
};

/** Returns the name of a call to native, such as "AppPlugin.sign". For a request to the bank, returns the bank's function. */
export function readCallName({ plugin, action, args }: ToNative): string {
  const name = `${plugin}.${action}`;
  if (name === "AdapterPlugin.invoke") return asText(asRecord(asRecord(args[2]).clientHeader).function) || name;
  return name === "Platform.request" ? readBankFunction(asRecord(args[0]).path) : name;
}

/** Runs the action that the page has called, and sends the page the answer. After a reload the new page gets it. */
async function answerCall(phone: Phone, plugins: Plugins, call: ToNative, trouble?: NativeTrouble): Promise<void> {
  phone.calls.push(call);
  const { id, plugin, action, args } = call;
  const deliver = trouble ? DELIVERIES[trouble](phone.sendToPage, phone.later) : phone.sendToPage;
  const answer = (ok: boolean, value: unknown, more?: boolean) => deliver({ id, ok, value, more });
  // Native never answers within the call itself
  await undefined;
  try {
    const run = plugins[plugin]?.[action];
    if (!run) throw new Error(`The stand-in phone has no action "${plugin}.${action}"`);
    if (trouble === "failure") throw "Native has failed";
    answer(true, await run(args, (value) => answer(true, value, true)));
  } catch (problem) {
    if (problem instanceof Error) console.error(problem);
    answer(false, problem instanceof Error ? problem.message : problem);
  }
}

type Send = (message: ToPage) => void;

/** What can go wrong with an answer of native's. Except for "failure", native still carries out the call. */
const DELIVERIES = {
  failure: (send) => send,
  late: (send, later) => (message) => void later(8000, () => send(message)),
  /** Comes after the page has given up a request to the bank. */
  tooLate: (send, later) => (message) => void later(300_000, () => send(message)),
  none: () => () => {},
  twice: (send) => (message) => {
    send(message);
    send(message);
  },
} satisfies Record<string, (send: Send, later: Later) => Send>;

export type NativeTrouble = keyof typeof DELIVERIES;

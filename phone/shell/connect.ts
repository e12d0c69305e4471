import type { ToNative, ToPage } from "../../src/platform/messages.ts";
import type { Later } from "../later.ts";
import type { Phone } from "../phone.ts";
import type { Troubles } from "../troubles.ts";
import { endSession } from "./home/login.ts";
import { interceptLinks } from "./links.ts";
import { bankFunctionOf } from "./platform.ts";
import { asRecord, asText, type Plugins } from "./plugin.ts";

declare global {
  interface Window {
    /** The app's page calls this before its own script runs, to get its door to native. */
    phoneDoor?: (page: Window) => void;
    PageDoor?: { receive(text: string): void };
  }
}

/** Connects the app's page with native, each time that the page is loaded. */
export function connect(
  phone: Phone,
  plugins: Plugins,
  troubles: Troubles<NativeTrouble>,
  prepare?: (page: Window) => void,
): void {
  // Several phones may be in one document: each gets only the page in its own frame
  window.phoneDoor = (page) => page.frameElement?.dispatchEvent(new CustomEvent("door", { detail: page }));

  phone.web.addEventListener("door", (event) => {
    const page = (event as CustomEvent<Window>).detail;
    const door = {
      postMessage(text: string) {
        const call: ToNative = JSON.parse(text);
        answerCall(phone, plugins, call, troubles.take(callNameOf(call)));
      },
    };
    interceptLinks(phone, page);
    Object.defineProperty(page.navigator, "userAgent", { value: USER_AGENT[phone.platform] });
    Object.assign(page, phone.platform === "iOS" ? { webkit: { messageHandlers: { NativeDoor: door } } } : { NativeDoor: door });
    prepare?.(page);
    // A page that has just started has nobody signed in
    endSession(phone);
  });
}

const USER_AGENT = {
  Android: "Mozilla/5.0 (Linux; Android 14) Mobile",
  iOS: "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Mobile",
};

/** Returns the name of a call to native: "AppPlugin.sign", or the bank's function for a request to the bank. */
export function callNameOf({ plugin, action, args }: ToNative): string {
  const question = `${plugin}.${action}`;
  if (question === "AdapterPlugin.invoke") return asText(asRecord(asRecord(args[2]).clientHeader).function) || question;
  return question === "Platform.request" ? bankFunctionOf(asRecord(args[0]).path) : question;
}

/**
 * Runs the action that the page calls and sends its answer to the page in the web view. After a reload that may be another page
 * than the one that asked.
 */
async function answerCall(phone: Phone, plugins: Plugins, call: ToNative, trouble?: NativeTrouble): Promise<void> {
  phone.calls.push(call);
  const { id, plugin, action, args } = call;
  const deliver = trouble ? DELIVERIES[trouble](phone.send, phone.later) : phone.send;
  const answer = (ok: boolean, value: unknown, more?: boolean) => deliver({ id, ok, value, more });
  // Native never answers within the call itself
  await undefined;
  try {
    const run = plugins[plugin]?.[action];
    if (!run) throw new Error(`The phone has no ${plugin} "${action}"`);
    if (trouble === "failure") throw "Native has failed";
    answer(true, await run(args, (value) => answer(true, value, true)));
  } catch (problem) {
    if (problem instanceof Error) console.error(problem);
    answer(false, problem instanceof Error ? problem.message : problem);
  }
}

type Send = (message: ToPage) => void;

/** How native's answers can go wrong. Except for "failure", native has carried out the call all the same. */
const DELIVERIES = {
  failure: (send) => send,
  late: (send, later) => (message) => void later(8000, () => send(message)),
  /** Comes when the page has long given up a request to the bank. */
  tooLate: (send, later) => (message) => void later(300_000, () => send(message)),
  none: () => () => {},
  twice: (send) => (message) => {
    send(message);
    send(message);
  },
} satisfies Record<string, (send: Send, later: Later) => Send>;

export type NativeTrouble = keyof typeof DELIVERIES;

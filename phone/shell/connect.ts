import type { ToNative, ToPage } from "../../src/platform/messages.ts";
import type { Later } from "../later.ts";
import type { Phone } from "../phone.ts";
import type { Troubles } from "../troubles.ts";
import { endSession } from "./home/login.ts";
import { holdLinks } from "./links.ts";
import { functionOf } from "./platform.ts";
import { type Plugins, record, text } from "./plugin.ts";

declare global {
  interface Window {
    /** Called by the app's page, before its own script runs. */
    phoneDoor?: (page: Window) => void;
    PageDoor?: { receive(text: string): void };
  }
}

/** Gives the page that the phone holds its door to native, each time the page is loaded. */
export function connect(
  phone: Phone,
  plugins: Plugins,
  troubles: Troubles<NativeTrouble>,
  prepare?: (page: Window) => void,
): void {
  // Several phones can lie in one document: each answers to its own frame
  window.phoneDoor = (page) => page.frameElement?.dispatchEvent(new CustomEvent("door", { detail: page }));

  phone.web.addEventListener("door", (event) => {
    const page = (event as CustomEvent<Window>).detail;
    const door = {
      postMessage(text: string) {
        const call: ToNative = JSON.parse(text);
        serve(phone, plugins, call, troubles.take(questionOf(call)));
      },
    };
    holdLinks(phone, page);
    Object.defineProperty(page.navigator, "userAgent", { value: USER_AGENT[phone.platform] });
    Object.assign(page, phone.platform === "iOS" ? { webkit: { messageHandlers: { NativeDoor: door } } } : { NativeDoor: door });
    prepare?.(page);
    // A page that starts anew knows of no session
    endSession(phone);
  });
}

const USER_AGENT = {
  Android: "Mozilla/5.0 (Linux; Android 14) Mobile",
  iOS: "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Mobile",
};

/** "AppPlugin.sign", or the function of a request to the bank. */
export function questionOf({ plugin, action, args }: ToNative): string {
  const question = `${plugin}.${action}`;
  if (question === "AdapterPlugin.invoke") return text(record(record(args[2]).clientHeader).function) || question;
  return question === "Platform.request" ? functionOf(record(args[0]).path) : question;
}

/** Answers into whatever page the web view holds by then: one that has been loaded anew gets those to the calls of the old one, too. */
async function serve(phone: Phone, plugins: Plugins, call: ToNative, trouble?: NativeTrouble): Promise<void> {
  phone.calls.push(call);
  const { id, plugin, action, args } = call;
  const deliver = trouble ? DELIVERIES[trouble](phone.send, phone.later) : phone.send;
  const answer = (ok: boolean, value: unknown, more?: boolean) => deliver({ id, ok, value, more });
  // Native always answers later, never within the call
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

/** What native's answers can come to. But for a failure, it has done by then what it was asked. */
const DELIVERIES = {
  failure: (send) => send,
  late: (send, later) => (message) => void later(8000, () => send(message)),
  /** When the page has long given up a request to the bank. */
  tooLate: (send, later) => (message) => void later(300_000, () => send(message)),
  none: () => () => {},
  twice: (send) => (message) => {
    send(message);
    send(message);
  },
} satisfies Record<string, (send: Send, later: Later) => Send>;

export type NativeTrouble = keyof typeof DELIVERIES;

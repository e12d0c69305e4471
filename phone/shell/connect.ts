import type { ToNative, ToPage } from "../../src/platform/messages.ts";
import type { Phone } from "../phone.ts";
import type { Plugins } from "./plugin.ts";

declare global {
  interface Window {
    /** Called by the app's page, before its own script runs. */
    phoneDoor?: (page: Window) => void;
    PageDoor?: { receive(text: string): void };
  }
}

/** Gives the page that the phone holds its door to native, each time the page is loaded. */
export function connect(phone: Phone, plugins: Plugins, prepare?: (page: Window) => void): void {
  // Several phones can lie in one document: each answers to its own frame
  window.phoneDoor = (page) => page.frameElement?.dispatchEvent(new CustomEvent("door", { detail: page }));
  let current: Window;

  phone.web.addEventListener("door", (event) => {
    const page = (event as CustomEvent<Window>).detail;
    current = page;
    // A page that has been loaded anew doesn't get the answers to the calls of the old one
    const answer = (message: ToPage) => {
      if (current === page) phone.send(message);
    };
    const door = { postMessage: (text: string) => void serve(phone, plugins, answer, JSON.parse(text)) };
    Object.defineProperty(page.navigator, "userAgent", { value: USER_AGENT[phone.platform] });
    Object.assign(page, phone.platform === "iOS" ? { webkit: { messageHandlers: { NativeDoor: door } } } : { NativeDoor: door });
    prepare?.(page);
    // A page that starts anew knows of no session
    if (phone.customer) phone.bank.signOut(phone.customer);
    phone.customer = undefined;
    phone.refresh();
  });
}

const USER_AGENT = {
  Android: "Mozilla/5.0 (Linux; Android 14) Mobile",
  iOS: "Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) Mobile",
};

async function serve(phone: Phone, plugins: Plugins, send: (message: ToPage) => void, call: ToNative): Promise<void> {
  phone.calls.push(call);
  const { id, plugin, action, args } = call;
  const answer = (ok: boolean, value: unknown, more?: boolean) => send({ id, ok, value, more });
  // Native always answers later, never within the call
  await undefined;
  try {
    const run = plugins[plugin]?.[action];
    if (!run) throw new Error(`The phone has no ${plugin} "${action}"`);
    answer(true, await run(args, (value) => answer(true, value, true)));
  } catch (problem) {
    if (problem instanceof Error) console.error(problem);
    answer(false, problem instanceof Error ? problem.message : problem);
  }
}

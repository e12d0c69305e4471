import { start } from "../src/platform/host.ts";
import type { StartFacts, ToNative } from "../src/platform/messages.ts";
import { assumeDialogsClosed } from "../src/screen/place/waiting.ts";

const PLATFORMS = { ANDROID: "Android", IPHONE: "iOS", IPAD: "iOS" };

/** Starts the page's side without native, as in a plain browser. */
export function noNative(): Promise<unknown> {
  window.NativeDoor = undefined;
  return new Promise((done) => start(done));
}

/** Replaces native in a test of single functions. It records all calls, and answers only by `answer` and `fail`. */
export function fakeNative(environment: StartFacts["environment"] = "ANDROID") {
  // The dialogs of the test before have gone with its phone
  assumeDialogsClosed();
  const calls: ToNative[] = [];
  const receive = (message: object) => window.PageDoor?.receive(JSON.stringify(message));
  window.NativeDoor = {
    postMessage(text) {
      const call: ToNative = JSON.parse(text);
      const device = { platform: PLATFORMS[environment], version: "14", model: "P1" };
      if (call.action === "start") receive({ id: call.id, ok: true, value: { device, environment, appVersion: "1.0" } });
      else calls.push(call);
    },
  };
  start(() => {});
  const last = (action: string) => calls.filter((call) => call.action === action).at(-1);
  return {
    calls,
    /** Returns the arguments of the latest call of an action. */
    asked: (action: string) => last(action)?.args,
    answer: (action: string, value: unknown) => receive({ id: last(action)?.id, ok: true, value }),
    fail: (action: string) => receive({ id: last(action)?.id, ok: false }),
  };
}

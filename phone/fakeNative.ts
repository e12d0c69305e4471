import { connectToNative } from "../src/platform/host.ts";
import type { StartInfo, ToNative } from "../src/platform/messages.ts";
import { assumeDialogsClosed } from "../src/screen/place/waiting.ts";

const PLATFORMS = { ANDROID: "Android", IPHONE: "iOS", IPAD: "iOS" };

/** Takes native away and runs `connectToNative` again, as in a plain browser. Resolves when that is done. */
export function startWithoutNative(): Promise<unknown> {
  window.NativeDoor = undefined;
  return new Promise((done) => connectToNative(done));
}

/**
 * Replaces native in a test of single functions. Records all calls of the app after the start. Native answers them only by `answer` and
 * `fail`. An action is named without its plugin, such as "show".
 */
export function fakeNative(environment: StartInfo["environment"] = "ANDROID") {
  // Dialogs of an earlier test are gone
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
  connectToNative(() => {});
  const last = (action: string) => calls.filter((call) => call.action === action).at(-1);
  return {
    calls,
    /** Returns the arguments of the latest call to an action, or undefined if there was none. */
    lastArgs: (action: string) => last(action)?.args,
    /** Answers the latest call to an action. */
    answer: (action: string, value: unknown) => receive({ id: last(action)?.id, ok: true, value }),
    /** Answers the latest call to an action with a failure. */
    fail: (action: string) => receive({ id: last(action)?.id, ok: false }),
  };
}

import { start } from "../src/platform/host.ts";
import type { StartFacts, ToNative } from "../src/platform/messages.ts";
import { assumeDialogsClosed } from "../src/screen/place/waiting.ts";

const PLATFORMS = { ANDROID: "Android", IPHONE: "iOS", IPAD: "iOS" };

/** For tests of what a browser shows, which has no native side. */
export function noNative(): Promise<unknown> {
  window.NativeDoor = undefined;
  return new Promise((done) => start(done));
}

/** For tests of single parts: a native side that keeps what it is asked, and answers only when told to. */
export function fakeNative(environment: StartFacts["environment"] = "ANDROID") {
  // Those of the phone before have gone with it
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
    /** The arguments of the last call of an action. */
    asked: (action: string) => last(action)?.args,
    answer: (action: string, value: unknown) => receive({ id: last(action)?.id, ok: true, value }),
    fail: (action: string) => receive({ id: last(action)?.id, ok: false }),
  };
}

import { beforeEach, expect, test, vi } from "vitest";
import type { ToNative } from "./messages.ts";

const FACTS = { device: { platform: "Android", version: "14", model: "P1" }, environment: "ANDROID", appVersion: "3.2" };

let sent: ToNative[];
const receive = (message: object) => window.PageDoor?.receive(JSON.stringify(message));

/** The host keeps what it knows for as long as its page lives, so each test loads one of its own. */
let copies = 0;
function openHost(door?: Window["NativeDoor"]): Promise<typeof import("./host.ts")> {
  window.NativeDoor = door;
  const address = `${new URL("./host.ts", import.meta.url).pathname}?copy=${++copies}`;
  return import(/* @vite-ignore */ address);
}

beforeEach(() => {
  sent = [];
});

const door = { postMessage: (text: string) => void sent.push(JSON.parse(text)) };
const actions = () => sent.map((call) => call.action);

test("calls wait for native in their order, and later ones don't overtake them", async () => {
  const host = await openHost(door);
  const ready = vi.fn();
  host.callNative("MainHomePlugin", "open", [1]);
  host.onDevice("deviceready", () => host.callNative("AppPlugin", "logout"));
  host.start(ready);
  host.callNative("AppPlugin", "getProducts");
  expect(actions()).toEqual(["start"]);

  receive({ id: sent[0]?.id, ok: true, value: FACTS });
  expect(actions()).toEqual(["start", "open", "getProducts", "logout"]);
  expect(ready).toHaveBeenCalledWith(FACTS);
  const late = vi.fn();
  host.onDevice("deviceready", late);
  await vi.waitFor(() => expect(late).toHaveBeenCalledOnce());
});

test("answers find their call: once, or as long as more follow", async () => {
  const host = await openHost(door);
  host.start(() => {});
  receive({ id: sent[0]?.id, ok: true, value: FACTS });
  const heard: unknown[] = [];
  host.callNative("KeyboardPlugin", "init", [], (v) => heard.push(v));
  host.callNative(
    "AppPlugin",
    "sign",
    ["1|2"],
    () => heard.push("signed"),
    (e) => heard.push(e),
  );

  const [keyboard, sign] = sent.slice(1).map((call) => call.id);
  receive({ id: keyboard, ok: true, value: "S300", more: true });
  receive({ id: sign, ok: false, value: "no" });
  receive({ id: keyboard, ok: true, value: "H", more: true });
  receive({ id: sign, ok: true });
  expect(heard).toEqual(["S300", "no", "H"]);
});

test("a message that can't be read is refused without repeating what it held", async () => {
  const host = await openHost(door);
  const error = vi.spyOn(console, "error").mockImplementation(() => {});
  const received = vi.fn();
  host.start(() => {});
  host.onAction("ExecJSHandler", received);

  for (const text of ["secret {", "null", '{"secret":1}', '"secret"']) window.PageDoor?.receive(text);
  expect(error).toHaveBeenCalledTimes(4);
  expect(JSON.stringify(error.mock.calls)).not.toContain("secret");
  error.mockRestore();

  receive({ action: "other", data: 1 });
  receive({ action: "ExecJSHandler", data: { function: "loadHome" } });
  expect(received.mock.calls).toEqual([[{ action: "ExecJSHandler", data: { function: "loadHome" } }]]);
});

test("a browser without native is a preview, where every call fails and none hangs", async () => {
  const host = await openHost();
  const failed = vi.fn();
  host.callNative("AppPlugin", "getProducts", [], undefined, failed);
  await new Promise<unknown>((done) => host.start(done));
  host.callNative("AppPlugin", "logout", [], undefined, failed);
  await vi.waitFor(() => expect(failed).toHaveBeenCalledTimes(2));
  expect(host.environment()).toBe("PREVIEW");
});

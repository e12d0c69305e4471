import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { callByName, lookUp, lookUpLoaded } from "../core/names.ts";
import { endNavigationScope } from "../screen/place/navigation.ts";
import { APP, FEATURES, NOT_OFFERED_YET } from "./features.ts";
import { preloadAllFeatures, publishFeatures } from "./onDemand.ts";

test("the names in features.ts are those that the features publish", async () => {
  for (const { objects, load, runsAnywhere } of [APP, ...FEATURES, ...NOT_OFFERED_YET]) {
    const { names } = await load();
    expect([...objects].sort(), "features.ts names other objects than the feature's names.ts").toEqual(Object.keys(names).sort());
    for (const path of runsAnywhere === true ? [] : (runsAnywhere ?? [])) {
      const [name = "", member] = path.split(".");
      expect(member ? names[name] : names, path).toHaveProperty(member ?? name);
    }
  }
});

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

/** Returns a feature whose code loads, or fails to, when the test says so. */
function slowFeature(names: Record<string, unknown>) {
  let settle = { come: () => {}, fail: () => {} };
  const load = vi.fn(
    () =>
      new Promise<{ names: Record<string, unknown> }>((resolve, reject) => {
        settle = { come: () => resolve({ names }), fail: () => reject(new Error("gone")) };
      }),
  );
  const settled = (how: "come" | "fail") => async () => {
    settle[how]();
    await vi.advanceTimersByTimeAsync(0);
  };
  return { objects: Object.keys(names), load, come: settled("come"), fail: settled("fail") };
}

test("a call loads the code of its feature, and waiting calls keep their order", async () => {
  const native = fakeNative();
  const done: unknown[] = [];
  const shown = slowFeature({ Deposit: { open: (id: number) => void done.push(`open ${id}`) } });
  const more = slowFeature({ Deposit: { close: () => void done.push("close") } });
  publishFeatures([shown, more]);
  expect([lookUp("Loan.open"), lookUpLoaded("Deposit.open"), shown.load.mock.calls.length]).toEqual([undefined, undefined, 0]);

  callByName("Deposit.open", [1]);
  callByName("Deposit.close");
  callByName("Deposit.open", [2]);
  await shown.come();
  await vi.advanceTimersByTimeAsync(250);
  expect([done, native.lastArgs("show")]).toEqual([[], undefined]);
  await vi.advanceTimersByTimeAsync(100);
  expect([native.lastArgs("show"), native.lastArgs("hide")]).toEqual([[], undefined]);
  await more.come();
  expect([done, native.lastArgs("hide")]).toEqual([["open 1", "close", "open 2"], []]);

  callByName("Deposit.close");
  expect([done.length, shown.load.mock.calls.length]).toEqual([4, 1]);

  const logged = vi.spyOn(console, "warn").mockImplementation(() => {});
  callByName("Deposit.sell");
  await vi.advanceTimersByTimeAsync(0);
  expect(String(logged.mock.lastCall)).toContain("Deposit.sell is not a function");
});

test("a screen whose code loads late doesn't open if the customer has gone elsewhere, but a push is still shown", async () => {
  const native = fakeNative();
  vi.spyOn(console, "error").mockImplementation(() => {});
  const [open, tell] = [vi.fn(), vi.fn()];
  const [loans, pushes] = [slowFeature({ Borrow: { open } }), slowFeature({ Push: { tell, open } })];
  publishFeatures([loans, { ...pushes, runsAnywhere: ["Push.tell"] }]);
  const callBoth = () => ["Borrow.open", "Push.tell"].map((path) => callByName(path));

  callBoth();
  callByName("Push.open");
  endNavigationScope();
  await loans.fail();
  await pushes.come();
  expect(native.lastArgs("show")).toBeUndefined();
  callByName("Borrow.open");
  endNavigationScope();
  await loans.come();
  expect([open.mock.calls.length, tell.mock.calls.length]).toEqual([0, 1]);
  callBoth();
  expect([open.mock.calls.length, tell.mock.calls.length]).toEqual([1, 2]);
});

test("code for other modules is loaded only when one of them calls it", async () => {
  const done: unknown[] = [];
  const app = slowFeature({ Header: { back: () => done.push("back") } });
  const others = slowFeature({ Header: { ring: () => done.push("ring") } });
  publishFeatures([{ ...others, onlyWhenCalled: true }, app]);
  callByName("Header.back");
  await app.come();
  preloadAllFeatures();
  await vi.advanceTimersByTimeAsync(5000);
  expect([done, others.load.mock.calls.length]).toEqual([["back"], 0]);
  callByName("Header.ring");
  await vi.advanceTimersByTimeAsync(0);
  await others.come();
  expect(done).toEqual(["back", "ring"]);
});

test("if code can't be loaded, the customer is told, and the next call tries again", async () => {
  const native = fakeNative();
  vi.spyOn(console, "error").mockImplementation(() => {});
  const open = vi.fn();
  const feature = slowFeature({ Vote: { open } });
  publishFeatures([feature]);

  // The customer isn't told, as they don't wait for code that is preloaded
  const ahead = preloadAllFeatures();
  await vi.waitFor(() => expect(feature.load).toHaveBeenCalled());
  await feature.fail();
  await ahead;
  expect(native.lastArgs("show")).toBeUndefined();

  callByName("Vote.open");
  await feature.fail();
  await vi.waitFor(() => expect(JSON.stringify(native.lastArgs("show"))).toContain("Dịch vụ không sẵn sàng"));
  callByName("Vote.open");
  await vi.advanceTimersByTimeAsync(40_000);
  await feature.come();
  expect(open).not.toHaveBeenCalled();
  callByName("Vote.open");
  await vi.advanceTimersByTimeAsync(0);
  expect(open).toHaveBeenCalledOnce();
});

/*
 * Checks with a fake native that the loading indicator outlasts the page's callback, and goes off
 * once native has answered the switch to the page.
 */
import { expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { openPageById } from "./openPageById.ts";

test("other modules can keep the loading indicator on until the page is in front, and may pass options before the callback", async () => {
  const native = fakeNative();
  document.body.innerHTML = "<div data-role=page id=bill></div>";
  const indicator = async () => {
    await Promise.resolve();
    return native.calls.filter(({ plugin }) => plugin === "LoadingPlugin").at(-1)?.action;
  };
  const done = vi.fn();
  // `hideLoading: false` only has an effect if something is already waiting when `openPageById` is
  // called, so the wait must start first.
  startWaiting();
  openPageById("bill", { hideLoading: false }, done);
  native.answer("isNativeShow", true);
  expect([done.mock.calls.length, await indicator()]).toEqual([1, "show"]);
  native.answer("switchToHybrid", undefined);
  expect(await indicator()).toBe("hide");
});

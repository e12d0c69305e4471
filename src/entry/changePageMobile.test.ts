/*
 * Plays native's part by answering its calls one by one, and reads the last command to the loading
 * indicator after each step.
 */
import { expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { startWaiting } from "../screen/place/waiting.ts";
import { changePageMobile } from "./changePageMobile.ts";

test("other modules can keep the indicator on until the page is in front, and may give options before the callback", async () => {
  const native = fakeNative();
  document.body.innerHTML = "<div data-role=page id=bill></div>";
  const indicator = async () => {
    await Promise.resolve();
    return native.calls.filter(({ plugin }) => plugin === "LoadingPlugin").at(-1)?.action;
  };
  const done = vi.fn();
  // Has to come first: `hideLoading: false` only counts if something is waiting already when the
  // page is opened.
  startWaiting();
  changePageMobile("bill", { hideLoading: false }, done);
  // The callback has run by now, though native hasn't yet answered the switch to the web view.
  native.answer("isNativeShow", true);
  expect([done.mock.calls.length, await indicator()]).toEqual([1, "show"]);
  native.answer("switchToHybrid", undefined);
  expect(await indicator()).toBe("hide");
});

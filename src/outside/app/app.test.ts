import { expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { showImage, showToast } from "./dialogs.ts";
import { getValueElement, setActive, setReadOnly } from "./fields.ts";

test("a toast stands where it is told, 100 px off the bottom", () => {
  const native = fakeNative();
  showToast("x");
  expect(native.asked("toast")).toEqual(["x", { duration: "short", position: "bottom", addPixelsY: 0 }]);
  showToast("x", { duration: "long" });
  expect(native.asked("toast")).toEqual(["x", { duration: "long", position: "bottom", addPixelsY: -100 }]);
});

test("a question with an image runs the handler of the pressed button", () => {
  const native = fakeNative();
  const [agree, close] = [vi.fn(), vi.fn()];
  for (const answer of [true, false]) {
    showImage("x", { handler: agree, handlerClose: close });
    native.answer("showImage", answer);
    expect([agree.mock.calls.length, close.mock.calls.length]).toEqual([1, answer ? 0 : 1]);
  }
});

test("fields of all kinds are locked, and as free as before after that", () => {
  document.body.innerHTML = `<input id=text><input id=date data-type=date><input id=switch type=checkbox data-type=asswitch>
    <span></span><select id=select></select><div id=menu class=dd-container><input class=dd-selected-value value=5></div>`;
  const ids = ["text", "date", "switch", "select", "menu"];
  const locks = () => document.querySelectorAll("[readonly], [data-disabled], [disabled], [inert]").length;
  ids.forEach(setReadOnly);
  expect(locks()).toBe(6);
  ids.forEach(setActive);
  expect(locks()).toBe(0);
  expect(getValueElement("menu")).toBe("5");
});

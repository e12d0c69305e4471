import { expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { asSwitchApply, iCheckApply } from "../appUtil/inputs.ts";
import { showImage, showToast } from "./dialogs.ts";
import { clearElement, getValueElement, setActive, setReadOnly, setValueElement } from "./fields.ts";

test("a toast is shown at the bottom, and 100 px off it when options are given", () => {
  const native = fakeNative();
  showToast("x");
  expect(native.lastArgs("toast")).toEqual(["x", { duration: "short", position: "bottom", addPixelsY: 0 }]);
  showToast("x", { duration: "long" });
  expect(native.lastArgs("toast")).toEqual(["x", { duration: "long", position: "bottom", addPixelsY: -100 }]);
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

test("fields of all kinds can be locked and unlocked again", () => {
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

const SELECT = '<option value="0">-</option><option value="2">two</option></select>';

test.each([
  // markup, written, read back, read after clearing
  ['<input type="radio" value="A">', "ignored", "A", "A"],
  ['<input type="checkbox" value="A">', "ignored", "A", "A"],
  ['<input type="checkbox" data-type="asswitch">', 1, true, false],
  ['<input type="checkbox" data-type="asswitch" checked>', "yes", false, false],
  [`<select>${SELECT}`, "2", "2", "0"],
  [`<select data-role="flipswitch">${SELECT}`, "on", "0", "0"],
  ['<input class="autoNumber">', "1200000", "1200000", 0],
  ['<input class="autoNumber1">', "", 0, 0],
  ["<input>", "  A&B <c>  ", "A&amp;B &lt;c&gt;", ""],
  ["<textarea></textarea>", "'x'", "&#039;x&#039;", ""],
  ["<p></p>", "5 < 6", "5 &lt; 6", ""],
])("the element %s can be filled with %j, read and cleared", (markup, written, read, cleared) => {
  document.body.innerHTML = markup;
  const el = document.body.firstElementChild;
  setValueElement(el, written);
  expect(getValueElement(el)).toBe(read);
  clearElement(el);
  expect(getValueElement(el)).toBe(cleared);
});

test("a switch raises its change event when its value is changed, unless the caller turns that off", () => {
  document.body.innerHTML = "<input type=checkbox data-type=asswitch>";
  const changed = vi.fn();
  document.body.addEventListener("change", changed, { once: true });
  setValueElement("input", true, false);
  setValueElement("input", true);
  expect(changed).not.toHaveBeenCalled();
  setValueElement("input", false);
  expect(changed).toHaveBeenCalledOnce();
});

test("the classes around a checkbox change when it is written, cleared or locked", () => {
  document.body.innerHTML = "<p><input type=checkbox id=box></p><p><input type=checkbox data-type=asswitch id=switch></p>";
  const marked = () => [...document.querySelectorAll("p")].map(({ className }) => className);
  iCheckApply("box");
  asSwitchApply("switch");
  const states = [
    () => setValueElement("input", true, false),
    () => setReadOnly("switch"),
    () => clearElement("input"),
    () => setActive("switch"),
  ].map((change) => {
    change();
    return marked();
  });
  expect(states).toEqual([
    ["checked", "checked"],
    ["checked", "checked disabled"],
    ["", "disabled"],
    ["", ""],
  ]);
});

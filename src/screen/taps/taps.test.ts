import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { publish } from "../../core/names.ts";
import { startClosingLists } from "../layers/openLists.ts";
import { parseCall } from "./call.ts";
import { bindCalls, bindClick } from "./taps.ts";

startClosingLists();

const START = 1_800_000_000_000;
const el = (id: string) => document.getElementById(id) as HTMLElement;

/** Taps an element at these times. Returns the times of the taps that counted. */
function tapAt(times: number[], id: string) {
  const passed: number[] = [];
  let now = 0;
  bindClick(`#${id}`, () => passed.push(now));
  for (now of times) {
    vi.setSystemTime(START + now);
    el(id).click();
  }
  return passed;
}

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test("a second tap on the same element within a second is ignored", () => {
  document.body.innerHTML = '<button id="a"></button><button id="b"></button><button id="c" allow-doubleclick="true"></button>';
  expect(tapAt([0, 600, 1000, 1001], "a")).toEqual([0, 1001]);
  // A new handler doesn't reset the time of the last tap
  expect(tapAt([1500, 2002], "a")).toEqual([2002]);
  expect(tapAt([1600], "b")).toEqual([1600]);
  expect(tapAt([0, 600, 1000, 1001], "c")).toEqual([0, 600, 1000, 1001]);
});

test("an ignored tap reaches no other element; any other also reaches the element around it", () => {
  document.body.innerHTML = '<div id="card"><a id="link" href="#x">x</a></div>';
  const card = vi.fn();
  document.body.onclick = card;
  bindClick("#link", () => {});
  const taps = [1, 2].map(() => {
    const tap = new MouseEvent("click", { bubbles: true, cancelable: true });
    el("link").dispatchEvent(tap);
    return tap.defaultPrevented;
  });
  expect(taps).toEqual([true, true]);
  expect(card).toHaveBeenCalledOnce();
  document.body.onclick = null;
});

test("a check box in a row with a tap handler can be ticked, however fast", () => {
  document.body.innerHTML = '<div id="row"><label><input type="checkbox" id="x">x</label><input type="checkbox" id="y"></div>';
  bindClick("#row", () => {});
  el("x").click();
  el("y").click();
  expect(document.querySelectorAll(":checked")).toHaveLength(2);
});

test.each([
  ["UIHeader.backPage", "UIHeader.backPage", []],
  ["loadHome()", "loadHome", []],
  ["UIPayElectric.openAddressBook(this)", "UIPayElectric.openAddressBook", [document.body]],
  ["alertSticky.listAlerts('U')", "alertSticky.listAlerts", ["U"]],
  [' go ( -1.5, "a, (b)", true, null, this ) ; ', "go", [-1.5, "a, (b)", true, null, document.body]],
])("fn-click reads the call %s", (text, name, args) => {
  expect(parseCall(text, document.body)).toEqual({ name, args });
});

test.each([
  "alert(document.cookie)",
  "go();evil()",
  "go(evil())",
  "go('a' + 'b')",
  "go('\\'')",
  "go(1,)",
  "go)(",
  "a..b",
  "a['b']",
  "x => x",
  "(go)()",
  "go`x`",
  "location='https://evil.example'",
])("fn-click refuses %s", (text) => {
  expect(parseCall(text)).toBeUndefined();
});

test("fn-click is read at the tap, and calls its function without `this`", () => {
  document.body.innerHTML = '<section id="page"><i id="icon" fn-click="Shop.open(2)"></i></section>';
  const open = vi.fn(function (this: unknown) {
    return this;
  });
  const close = vi.fn();
  publish({ Shop: { open, close } });
  bindCalls("page");
  el("icon").click();
  expect(open).toHaveBeenCalledWith(2);
  expect(open).toHaveReturnedWith(undefined);
  for (const [i, call] of ["Shop.close(this)", ""].entries()) {
    el("icon").setAttribute("fn-click", call);
    vi.setSystemTime(Date.now() + 2000 * (i + 1));
    el("icon").click();
  }
  expect(close).toHaveBeenCalledExactlyOnceWith(el("icon"));
});

test("the keyboard can press elements that aren't buttons", async () => {
  vi.useRealTimers();
  document.body.innerHTML =
    '<a id="a">a</a><div id="field"><input readonly id="date"></div><div class="bg-overlay" id="back"></div>';
  const tapped: string[] = [];
  bindClick("#a, #field, #back", (bound) => tapped.push(bound.id));
  await userEvent.keyboard("{Tab}{Enter}{Tab} {Tab}");
  expect(tapped).toEqual(["a", "field"]);
  expect(el("a").role).toBe("button");
  expect(el("back").tabIndex).toBe(-1);
});

test("a tap closes all open lists except the one that it opens or is in", () => {
  document.body.innerHTML = `<button id="opener"></button><p id="elsewhere">x</p>
    <ul class="ui-select-list" id="old"><li id="inside">x</li></ul><ul class="source-list" id="new" hidden><li>x</li></ul>`;
  bindClick("#opener", () => {
    el("new").hidden = !el("new").hidden;
  });
  const open = () => ["old", "new"].filter((id) => !el(id).hidden);
  el("inside").click();
  expect(open()).toEqual(["old"]);
  el("opener").click();
  expect(open()).toEqual(["new"]);
  vi.setSystemTime(Date.now() + 2000);
  el("opener").click();
  expect(open()).toEqual([]);
  el("new").hidden = false;
  el("elsewhere").click();
  expect(open()).toEqual([]);
});

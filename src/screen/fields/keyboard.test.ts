import { expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { fireWindowEvent } from "../../core/values.ts";
import { keyboardState } from "../../native/keyboard.ts";
import { showPage } from "../../platform/documentPages.ts";
import { startFields } from "./fieldHooks.ts";
import { listenToKeyboard, startKeyboardLayout } from "./keyboard.ts";

startKeyboardLayout();
startFields();

test("a page has the keyboard layout only while the keyboard is open", () => {
  document.body.innerHTML = `
    <div data-role=page id=a class="has-fix-bottom mine"><input></div>
    <div data-role=page id=b class="has-fix-bottom"></div>`;
  const native = fakeNative();
  // Native sends every message as a further answer to the same call
  const say = (message: unknown) => {
    const id = native.calls.find(({ action }) => action === "init")?.id;
    window.PageDoor?.receive(JSON.stringify({ id, ok: true, value: message, more: true }));
  };
  const classes = (id: string) => [...(document.getElementById(id)?.classList ?? [])].sort().join(" ");
  showPage("a");
  listenToKeyboard();
  const field = document.querySelector("input");
  field?.focus();

  say("S300");
  expect(keyboardState()).toMatchObject({ isOpen: true, height: 300 });
  expect(classes("a")).toBe("hasKeyBoard mine no-has-footer ui-page-active");
  for (const nothing of ["X", "", null]) say(nothing);
  expect(keyboardState().isOpen).toBe(true);

  // The keyboard grows for suggestions, then closes
  say("S340");
  say("H");
  expect(classes("a")).toBe("has-fix-bottom mine ui-page-active");
  expect([keyboardState().isOpen, document.activeElement === field]).toEqual([false, false]);

  // The customer leaves the page while the keyboard is open
  say("S300");
  showPage("b");
  say("H");
  expect([classes("a"), classes("b")]).toEqual(["has-fix-bottom mine", "has-fix-bottom ui-page-active"]);
});

test("on Android the page gets space for the keyboard until it closes", () => {
  document.body.innerHTML = `
    <div data-role=page id=c><div data-role=content><p></p><p id=last><input></p></div><div class=fix-bottom style="height: 60px"></div></div>`;
  const native = fakeNative();
  const [page, last, field] = ["#c", "#last", "#last input"].map((name) => document.querySelector<HTMLElement>(name));
  const layout = () => [page?.style.maxHeight, last?.style.marginBottom];
  showPage("c");
  field?.focus();
  native.answer("getKeyboardHeight", { height: 299.2, visible: 400 });
  expect(layout()).toEqual(["", "320px"]);
  fireWindowEvent("native.keyboardshow", { keyboardHeight: 300 });
  field?.blur();
  field?.focus();
  native.answer("getKeyboardHeight", { height: 299.2, visible: 400 });
  expect(layout()).toEqual(["400px", "60px"]);
  fireWindowEvent("native.keyboardhide");
  native.answer("getKeyboardHeight", { height: 0, visible: 700 });
  expect(layout()).toEqual(["", ""]);
});

test("on Android the page scrolls to a field that the keyboard covers, unless the customer has scrolled on", () => {
  vi.useFakeTimers();
  document.body.innerHTML = `
    <div data-role=page id=d><div data-role=content style="height: 500px; overflow: auto">
      <p style="height: 400px"></p><input style="height: 40px"><p style="height: 2000px"></p></div></div>`;
  const native = fakeNative();
  showPage("d");
  const content = document.querySelector("#d > div") as HTMLElement;
  const scroll = vi.spyOn(content, "scrollBy").mockImplementation(() => {});
  const scrollsWith = (visible: number, scrolled: number) => {
    scroll.mockClear();
    document.querySelector("input")?.blur();
    document.querySelector("input")?.focus();
    native.answer("getKeyboardHeight", { height: 300, visible });
    content.scrollTop = scrolled;
    vi.advanceTimersByTime(1000);
    return scroll.mock.calls.length;
  };
  expect([scrollsWith(300, 0), scrollsWith(600, 0), scrollsWith(300, 900)]).toEqual([1, 0, 0]);
  vi.useRealTimers();
});

import { expect, test, vi } from "vitest";
import { fakeNative, startWithoutNative } from "../../../phone/fakeNative.ts";
import { setShownPage } from "../place/currentPage.ts";
import { endNavigationScope } from "../place/navigation.ts";
import { confirm, type DialogOptions, mayShowFailure, openDialog, popUp } from "./dialogs.ts";

/** What runs for each answer of native: the main button's handler, the other one's, or nothing. */
function answersOf(open: (option: DialogOptions) => void) {
  const ran: string[] = [];
  const option = { handler: () => ran.push("main"), handlerClose: () => ran.push("close") };
  const native = fakeNative();
  return [true, "OK", false, "later", undefined].map((answer) => {
    open(option);
    if (answer === undefined) native.fail("show");
    else native.answer("show", answer);
    return ran.splice(0).join();
  });
}

test("each native dialog runs the handler of the pressed button", () => {
  expect(answersOf((option) => popUp("x", option))).toEqual(["main", "main", "", "", "main"]);
  expect(answersOf((option) => confirm("x", option))).toEqual(["main", "main", "close", "", "close"]);
});

test("an answer is ignored if the customer was asked something else or went elsewhere before native reports it", () => {
  const native = fakeNative();
  const ran: string[] = [];
  const ask = (name: string) => {
    confirm("Trả?", { handler: () => ran.push(name), handlerClose: () => ran.push("close") });
    const { id } = native.calls.at(-1) ?? {};
    return (value: boolean) => window.PageDoor?.receive(JSON.stringify({ id, ok: true, value }));
  };
  const [first, second] = [ask("first"), ask("second")];
  // What comes by itself doesn't replace a question
  openDialog("Tin mới", "x", [{ text: "Đóng" }, { text: "Xem" }]);
  first(true);
  second(true);
  const third = ask("third");
  endNavigationScope();
  third(false);
  expect(ran).toEqual(["second"]);
});

test("texts left out have defaults; the loading indicator and the keyboard are hidden first", () => {
  const native = fakeNative("IPHONE");
  popUp();
  expect(native.calls.map((call) => `${call.plugin} ${call.action}`)).toEqual([
    "LoadingPlugin hide",
    "KeyboardPlugin close",
    "SimpleDialogPlugin show",
  ]);
  expect(native.lastArgs("show")).toEqual(["Thông báo", "", ["Đóng"]]);
  confirm("Tiếp tục?", { label: "Có" });
  expect(native.lastArgs("show")).toEqual(["Thông báo", "Tiếp tục?", ["Có", "Hủy"]]);
});

test("of two buttons the second is the main one; an empty list and a third button are refused", () => {
  const native = fakeNative();
  const [cancel, agree] = [vi.fn(), vi.fn()];
  const buttons = [
    { text: "Hủy", handler: cancel },
    { text: "Đồng ý", handler: agree },
  ];
  openDialog("Hỏi", "x", buttons);
  expect(native.lastArgs("show")).toEqual(["Hỏi", "x", ["Đồng ý", "Hủy"]]);
  native.answer("show", true);
  expect([agree, cancel].map((f) => f.mock.calls.length)).toEqual([1, 0]);

  const alert = vi.spyOn(window, "alert").mockImplementation(() => {});
  const shown = native.calls.length;
  for (const wrong of [[], [...buttons, { text: "?" }]]) openDialog("Hỏi", "x", wrong);
  expect(alert).toHaveBeenCalledTimes(2);
  expect(native.calls).toHaveLength(shown);
  alert.mockRestore();
});

test("without a phone, a list of buttons is a dialog in the page", async () => {
  await startWithoutNative();
  const agree = vi.fn();
  openDialog("<Hỏi>", "x", [{ text: "A &amp; B" }, { text: "Đồng ý", handler: agree }]);
  const buttons = document.querySelectorAll<HTMLElement>("dialog button");
  expect(Array.from(buttons, (button) => button.textContent)).toEqual(["A & B", "Đồng ý"]);
  buttons[1]?.click();
  await vi.waitFor(() => expect(agree).toHaveBeenCalledOnce());
});

test("a failure shows its dialog always, never, or on the pages named", () => {
  setShownPage("billPage");
  for (const mode of [0, undefined, null, "", "billPage", ["x", "billPage"]]) expect(mayShowFailure(mode)).toBe(true);
  for (const mode of [1, "otherPage", ["otherPage"]]) expect(mayShowFailure(mode)).toBe(false);
});

import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { enableBtn, hiddenIconHeader, iCheckApply, setPlaceHolderInputDate, setStatusInput } from "./inputs.ts";

const el = (id: string) => document.getElementById(id) as HTMLInputElement;
const fill = (id: string, value: string, event = "input") => {
  el(id).value = value;
  el(id).dispatchEvent(new Event(event, { bubbles: true }));
};

test("the classes around a checkbox change with taps, with calls from code and with other radio buttons of its group", async () => {
  document.body.innerHTML = "<p><input type=radio name=r id=a></p><p><input type=radio name=r id=b checked></p>";
  const marked = () => [...document.querySelectorAll("p")].map(({ className }) => className);
  iCheckApply("input");
  const states = [marked()];
  await userEvent.click(el("a"));
  states.push(marked());
  setStatusInput("b", "check", "disable");
  states.push(marked());
  setStatusInput("#b");
  states.push(marked());
  expect(states).toEqual([
    ["", "checked"],
    ["checked", ""],
    ["", "checked disabled"],
    ["", "disabled"],
  ]);
  expect([el("b").checked, el("b").disabled]).toEqual([false, true]);
});

test("the bottom button is disabled until every required field has a value", () => {
  document.body.innerHTML = `<div id="page"><input class="checkDisableBtn" id="a" value="x"><input class="checkDisableBtn" id="b">
    <div class="fix-bottom"><button id="next"></button></div></div>`;
  enableBtn("page");
  const states = [el("next").className];
  for (const [id, value] of [
    ["b", "y"],
    ["a", ""],
  ] as const) {
    fill(id, value);
    states.push(el("next").className);
  }
  expect(states).toEqual(["disable-btn", "", "disable-btn"]);
});

test("a date field has no placeholder while it has a date", () => {
  document.body.innerHTML = '<input id="date">';
  setPlaceHolderInputDate("date", "ngày");
  const states = ["25/12/2026", ""].map((date) => {
    fill("date", date, "change");
    return [el("date").placeholder, el("date").matches(".a-width")];
  });
  expect(states).toEqual([
    ["", true],
    ["ngày", false],
  ]);
});

test("hidden header icons can't be tapped, and can be shown again", () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<div id="resultPage"><button class="ic-back" id="back" fn-click="UIHeader.backPage"></button></div>';
  const states = [undefined, "SHOW"].map((flag) => {
    hiddenIconHeader(flag);
    vi.advanceTimersByTime(500);
    return el("back").style.visibility;
  });
  vi.useRealTimers();
  expect(states).toEqual(["hidden", "visible"]);
});

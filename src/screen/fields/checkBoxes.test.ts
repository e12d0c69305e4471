import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { termsProblem } from "./checkBoxes.ts";
import { bindDateFields } from "./dateFields.ts";

const el = (id: string) => document.getElementById(id) as HTMLInputElement;

beforeEach(() => vi.useFakeTimers());
afterEach(() => vi.useRealTimers());

test("if the terms aren't accepted, the page scrolls to their box", () => {
  document.body.innerHTML = '<p style="height: 3000px"></p><label><input type="checkbox" id="terms"></label>';
  const box = () => el("terms").getBoundingClientRect().top;
  expect([box() > 3000, termsProblem("terms", "Chưa đồng ý"), box() < innerHeight]).toEqual([true, "Chưa đồng ý", true]);
  el("terms").checked = true;
  expect(termsProblem("terms", "Chưa đồng ý")).toBeUndefined();
});

test("a date field opens native's date picker", () => {
  document.body.innerHTML =
    '<input type="date" id="date" data-maxdate="31/12/2026"><input type="date" id="off" data-disabled="true">';
  const native = fakeNative("IPHONE");
  bindDateFields();
  el("off").click();
  expect(native.calls).toEqual([]);
  el("date").click();
  expect(native.lastArgs("showDatePicker")).toEqual([{ initDate: "", format: "dd/MM/yyyy", maxDate: "31/12/2026" }]);
  native.answer("showDatePicker", "25/12/2026");
  expect(el("date").value).toBe("25/12/2026");

  const android = fakeNative("ANDROID");
  vi.setSystemTime(Date.now() + 2000);
  el("date").click();
  expect(android.lastArgs("selectDate")).toEqual([{ currentDateTime: "25/12/2026" }]);
});

import { expect, test } from "vitest";
import { compareDate, formatDateString, toDayDateFormat } from "./dates.ts";
import { isJsonString, removeItemDuplicateArray } from "./values.ts";

test("JSON texts, and lists without repeated items", () => {
  expect(["", undefined, "null", null, "12"].map(isJsonString)).toEqual([false, false, true, true, true]);
  const items = [
    { a: 1, b: 2 },
    { b: 2, a: 1 },
    { a: 1, b: 2 },
  ];
  expect(removeItemDuplicateArray(items)).toEqual(items.slice(0, 2));
});

test("days are compared by the calendar, and written day first", () => {
  const [eve, newYear] = [new Date(2020, 11, 31, 23, 59), new Date(2021, 0, 1, 0, 1)];
  expect([compareDate(newYear, eve), compareDate(eve, newYear), compareDate("no date", eve)]).toEqual([1, -1, 0]);
  const today = new Date().setHours(23, 59);
  expect([compareDate(0, today), compareDate(null, eve)]).toEqual([0, 1]);
  expect([toDayDateFormat(eve), toDayDateFormat(0), toDayDateFormat("")]).toEqual(["31/12/2020", "", ""]);
  expect(formatDateString("2020-05-07", "yyyy-mm-dd", "-")).toBe("07/5/2020");
});

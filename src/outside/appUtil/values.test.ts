import { expect, test, vi } from "vitest";
import { objGetValue } from "./answers.ts";
import { isName, isUniqueValue, isVersionNumber } from "./checks.ts";
import { compareDate, formatDateString, stringToDate, toDayDateFormat } from "./dates.ts";
import { generateRequestId } from "./requestId.ts";
import { getValueFromJson, isJsonString, removeItemDuplicateArray, removeNil } from "./values.ts";

test.each([
  [isName, ["Nguyễn Văn A"], ["", "A1", "A_B", "A|B", 'A"']],
  [isUniqueValue, ["012345678", "AB/12\\3&4"], ["", "01234567", "0123456789012", "01234-678"]],
  [isVersionNumber, ["1.2", "10.20.30"], ["1", "1..2", "1.2.", "v1.2"]],
])("%o is true only for the right texts", (check, yes, no) => {
  expect(yes.filter((text) => !check(text))).toEqual([]);
  expect(no.filter(check)).toEqual([]);
});

test("values are read from JSON, and duplicates are removed from lists", () => {
  expect(["", true, {}, 0, "x"].map((value) => getValueFromJson(value, "default"))).toEqual([
    "default",
    "default",
    "default",
    0,
    "x",
  ]);
  expect(["", undefined, "null", null, "12"].map(isJsonString)).toEqual([false, false, true, true, true]);
  const items = [
    { a: 1, b: 2 },
    { b: 2, a: 1 },
    { a: 1, b: 2 },
  ];
  expect(removeItemDuplicateArray(items)).toEqual(items.slice(0, 2));
});

test("every nil marker in an answer becomes an empty text, and nothing else changes", () => {
  const [nil, namespace] = [{ nil: "true" }, "http://www.w3.org/2001/XMLSchema-instance"];
  const reply = { a: nil, b: [{ "": namespace, nil: "true" }, 1], c: { nil: "true", "": namespace }, d: '{"nil":"true"}' };
  expect(removeNil(reply)).toEqual({ a: "", b: ["", 1], c: "", d: '{"nil":"true"}' });
  expect(reply.a).toBe(nil);
  expect([0, "", null, undefined].map(removeNil)).toEqual([null, null, null, null]);
});

test("dates are compared by day, and written with the day first", () => {
  const [eve, newYear] = [new Date(2020, 11, 31, 23, 59), new Date(2021, 0, 1, 0, 1)];
  expect([compareDate(newYear, eve), compareDate(eve, newYear), compareDate("no date", eve)]).toEqual([1, -1, 0]);
  const today = new Date().setHours(23, 59);
  expect([compareDate(0, today), compareDate(null, eve)]).toEqual([0, 1]);
  expect([toDayDateFormat(eve), toDayDateFormat(0), toDayDateFormat("")]).toEqual(["31/12/2020", "", ""]);
  expect(formatDateString("2020-05-07", "yyyy-mm-dd", "-")).toBe("07/5/2020");
  expect(stringToDate("2020-05-07", "yyyy-MM-dd", "-")).toEqual(new Date(2020, 4, 7));
  expect([stringToDate("07/05/2020", "dd-MM-yyyy", "-"), stringToDate(null, "dd/MM/yyyy", "/")]).toEqual([
    new Date(Number.NaN),
    "",
  ]);
});

test("a field is found where it is nested least, or below the given names", () => {
  const reply = { x: { return: 1, mybody: { code: 2 } }, return: null, code: 3 };
  expect(objGetValue(reply, "return", {})).toEqual({});
  expect(objGetValue(reply, "return")).toBeNull();
  expect([objGetValue(reply, "code"), objGetValue(reply, "code", 0, ["body"]), objGetValue(reply, "code", 0, ["head"])]).toEqual([
    3, 2, 0,
  ]);
  expect(objGetValue("code", "code", 5)).toBe(5);
});

test("the id of a bill query has eight digits", () => {
  const random = vi.spyOn(Math, "random");
  const numbers = [0, 0.999999999999].map((value) => {
    random.mockReturnValue(value);
    return generateRequestId();
  });
  expect(numbers).toEqual([11_111_111, 99_999_998]);
  random.mockRestore();
});

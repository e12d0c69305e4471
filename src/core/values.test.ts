import { expect, test, vi } from "vitest";
import * as values from "./values.ts";

const { format, isEmpty, isEmptyText, toArray, removeAccents } = values;

const NIL = { nil: "true" };
const NIL_WITH_NAMESPACE = { "": "http://www.w3.org/2001/XMLSchema-instance", nil: "true" };

test('null, the bank\'s {nil: "true"} and empty texts, lists and records count as empty', () => {
  for (const empty of [undefined, null, "", [], {}, NIL, NIL_WITH_NAMESPACE])
    expect(isEmpty(empty), JSON.stringify(empty)).toBe(true);
  for (const full of [" ", 0, false, [0], { nil: "false" }, { a: "" }]) expect(isEmpty(full), JSON.stringify(full)).toBe(false);
  expect([null, "", NIL, {}, [], 0, " "].map(isEmptyText)).toEqual([true, true, true, false, false, false, false]);
});

test("a list in an answer is read as a list, however the bank has written it", () => {
  const one = { id: 1 };
  const several = [one, one];
  expect(toArray(several)).toBe(several);
  expect(toArray(one)[0]).toBe(one);
  for (const none of [undefined, null, "" as const]) expect(toArray(none)).toEqual([]);
});

test("format fills in each argument unchanged, wherever its placeholder stands", () => {
  expect(format("{0} - {1} - {0}", "{1}", 5)).toBe("{1} - 5 - {1}");
  expect(format("{0}{1}", "$&", null)).toBe("$&");
});

test("a text can be escaped for HTML and turned back", () => {
  expect(values.escapeText(`a&lt;<b id="1">'`)).toBe("a&amp;lt;&lt;b id=&quot;1&quot;&gt;&#039;");
  expect([5, true, null, {}].map((value) => values.escapeText(value))).toEqual([5, true, "", ""]);
  expect(values.unescapeText("&amp;lt;")).toBe("&lt;");
});

test("removeAccents makes Vietnamese letters plain, and double spaces single", () => {
  expect(removeAccents("Đường Điện Biên Phủ, tiền ỡ ự Ỵ")).toBe("Duong Dien Bien Phu, tien o u Y");
  expect(["a  b", "a   b", "a    b"].map(removeAccents)).toEqual(["a b", "a  b", "a  b"]);
  expect(removeAccents("São Ñandú")).toBe("Sao Ñandu");
});

test("a text that isn't JSON gives the default value", () => {
  expect(["null", "{", '{"a":1}'].map((text) => values.tryParseJSON(text, 5))).toEqual([5, 5, { a: 1 }]);
});

test("an address gives exactly its own parameters, or an error", () => {
  expect(values.parseQuery("a=1&b=x%20y&c=%22,%22d%22:%221")).toEqual({ a: "1", b: "x y", c: '","d":"1' });
  for (const wrong of ["", "a", "a=1=2", "a=%E0%A4%A"]) expect(() => values.parseQuery(wrong), wrong).toThrow();
});

test("an event reaches its listeners at once, with its data", () => {
  const heard = vi.fn();
  window.addEventListener("event.test", (event) => heard("amount" in event && event.amount), { once: true });
  values.fireWindowEvent("event.test", { amount: 7 });
  expect(heard).toHaveBeenCalledWith(7);
});

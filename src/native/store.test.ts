import { beforeEach, expect, test, vi } from "vitest";
import { getClientRequestId, nextRequestNumber } from "./requestId.ts";
import { getAppPreference, getTemporaryValue, removeTemporaryValue, setAppPreference, setTemporaryValue } from "./store.ts";

beforeEach(() => {
  sessionStorage.clear();
  localStorage.clear();
});

test("a stored session value is returned unchanged, and an empty one doesn't replace it", () => {
  const record = { name: "A", list: [1, 2] };
  setTemporaryValue("user", record);
  for (const empty of [0, false, "", null]) setTemporaryValue("user", empty);
  expect(getTemporaryValue("user")).toEqual(record);
  removeTemporaryValue("user");
  expect([getTemporaryValue("user"), getTemporaryValue("user", 5), getTemporaryValue("", 5)]).toEqual([undefined, 5, 5]);

  setTemporaryValue("text", 'json://{"a":1}');
  setTemporaryValue("broken", "json://{");
  expect([getTemporaryValue("text"), getTemporaryValue("broken")]).toEqual([{ a: 1 }, "{"]);
});

test("preferences are stored as texts", () => {
  setAppPreference("", "lost");
  setAppPreference("count", 3);
  expect([localStorage.length, getAppPreference("count"), getAppPreference("other", 0)]).toEqual([1, "3", 0]);
});

test("requests are counted from 1 to the maximum, then from 1 again", () => {
  expect([nextRequestNumber(9999), nextRequestNumber(9999)]).toEqual([1, 2]);
  setAppPreference("clientReqCount", 9999);
  expect([nextRequestNumber(9999), getAppPreference("clientReqCount")]).toEqual([1, "1"]);
  setAppPreference("clientReqCount", "many");
  expect(nextRequestNumber(9999)).toBe(1);
});

test("a request's id has at most 10 digits", () => {
  const random = vi.spyOn(Math, "random");
  for (const value of [0, 0.999999999999]) {
    random.mockReturnValue(value);
    expect(String(getClientRequestId()).length).toBeLessThanOrEqual(10);
  }
  random.mockRestore();
});

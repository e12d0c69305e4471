import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { showAdapterFailure, TransactionService } from "./adapter.ts";
import { startVisit } from "./visit.ts";

beforeEach(() => {
  i18n.i18nData = texts;
});

type Sent = { path: string; params: string; timeout: number };
const record = () => ({
  mobileNo: "1",
  otpId: "O1",
  refId: null,
  transId: "T1",
  requestId: 12345,
  productCode: "P",
  header: { categoryCode: "lost" },
});

test("a request to an adapter has its path, its own fields and a complete header", () => {
  const native = fakeNative();
  TransactionService.queryFunction("reSendOTP_KMB", record(), { timeout: 5, done: vi.fn() });
  const sent = native.lastArgs("request")?.[0] as Sent;
  expect([sent.path, sent.timeout]).toEqual(["/adapters/TransactionService/TransactionService_reSendOTP_KMB", 5]);
  const [{ header, ...body }] = JSON.parse(sent.params);
  expect(body).toEqual({ ...record(), header: undefined });
  expect(header).toMatchObject({ transId: "T1", clientRequestId: "12345", categoryCode: "" });
});

test("an adapter's answer is read from its outermost `return`, and the customer is told if there is none or the app can't use it", () => {
  const native = fakeNative();
  const done = vi.fn();
  const failed = vi.fn();
  const ask = () => TransactionService.queryFunction("reSendOTP_KMB", record(), { done, failed });
  ask();
  native.answer("request", { x: { return: { resultCode: "0", otpId: "N" }, y: { return: {} } } });
  expect(done).toHaveBeenCalledWith({ resultCode: "0", otpId: "N" });
  ask();
  native.answer("request", { x: 1 });
  expect(native.lastArgs("show")?.[1]).toBe(texts["mes.service_error"]);
  ask();
  native.fail("request");
  expect(failed.mock.lastCall?.[0]).toBeUndefined();

  const reported = vi.spyOn(window, "reportError").mockImplementation(() => {});
  done.mockImplementationOnce(() => {
    throw new TypeError("replace is not a function");
  });
  ask();
  native.answer("request", { return: { resultCode: "0" } });
  expect(native.lastArgs("show")?.[1]).toBe(texts["mes.system_error"]);
  expect(reported).toHaveBeenCalledOnce();
  reported.mockRestore();
});

test("when a visit asks an adapter, a late answer changes nothing, and a request without an answer is given up", () => {
  vi.useFakeTimers();
  const native = fakeNative();
  const [done, failed] = [vi.fn(), vi.fn()];
  const visit = startVisit("somePage", TransactionService.queryFunction);
  const ask = () => visit.ask("reSendOTP_KMB", record(), { timeout: 5, done, failed, topic: "code" });
  ask();
  visit.dropAnswer("code");
  native.answer("request", { return: { resultCode: "0", otpId: "unwanted" } });
  ask();
  vi.advanceTimersByTime(11_000);
  expect(failed).toHaveBeenCalledTimes(1);
  native.answer("request", { return: { resultCode: "0", otpId: "late" } });
  expect(done).not.toHaveBeenCalled();
  vi.useRealTimers();
});

test.each([
  [{ errorCode: "REQUEST_TIMEOUT", errorMsg: "x" }, undefined, "mes.time_out"],
  [{ errorCode: "OTHER", errorMsg: "x" }, undefined, "mes.service_error"],
  [{ errorCode: "REQUEST_TIMEOUT" }, true, "mes.service_error"],
  [undefined, false, "mes.connect_error"],
  [{ errorCode: "UNRESPONSIVE_HOST", errorMsg: "x" }, true, "mes.unresponsive_host"],
  [{ errorCode: "UNRESPONSIVE_HOST", errorMsg: "x" }, false, "mes.connect_error"],
] as const)(
  "the customer reads why an adapter gave no answer: native's failure %o, connected %s",
  (problem, isNetworkConnected, key) => {
    const native = fakeNative();
    showAdapterFailure(problem);
    if (isNetworkConnected !== undefined) native.answer("network", { isNetworkConnected });
    expect(native.lastArgs("show")?.[1]).toBe(texts[key]);
  },
);

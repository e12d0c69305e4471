import { beforeEach, expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { onFailure, TransactionService, ZelvoService } from "./adapter.ts";
import { startVisit } from "./visit.ts";

beforeEach(() => {
  i18n.i18nData = texts;
});

type Sent = { path: string; params: string; timeout: number };
const record = () => ({
  ...{ mobileNo: "1", otpId: "O1", refId: null },
  ...{ transId: "T1", requestId: 12345, productCode: "P", header: { categoryCode: "lost" } },
});

test("a direct request: path, body and header", () => {
  const native = fakeNative();
  const sent = () => native.asked("request")?.[0] as Sent;
  ZelvoService.queryFunction("reSendOTP_KMB", record(), { timeout: 5, done: vi.fn() });
  expect([sent().path, sent().timeout]).toEqual(["/adapters/ZelvoService/ZelvoService_reSendOTP_KMB", 5]);
  const [body] = JSON.parse(sent().params);
  expect(Object.keys(body)).toEqual(["mobileNo", "otpId", "refId", "header"]);
  expect(body.header).toMatchObject({ transId: "T1", clientRequestId: "12345", categoryCode: "" });

  TransactionService.queryDoTransactionFunction("reSendOTP_KMB", record(), vi.fn());
  expect(sent().timeout).toBe(120_000);
  expect(JSON.parse(sent().params)[0]).toMatchObject({ transId: "T1", requestId: 12345, productCode: "P" });
});

test("the outermost return of the answer counts; an answer without one is a refusal", () => {
  const native = fakeNative();
  const done = vi.fn();
  const failed = vi.fn();
  const ask = () => ZelvoService.queryFunction("reSendOTP_KMB", record(), { done, failed });
  ask();
  native.answer("request", { x: { return: { resultCode: "0", otpId: "N" }, y: { return: {} } } });
  expect(done).toHaveBeenCalledWith({ resultCode: "0", otpId: "N" });
  ask();
  native.answer("request", { x: 1 });
  expect(native.asked("show")?.[1]).toBe(texts["mes.service_error"]);
  ask();
  native.fail("request");
  expect(failed.mock.lastCall).toEqual([]);
});

test("a visit may ask directly: an unwanted answer changes nothing, and one that never comes is given up", () => {
  vi.useFakeTimers();
  const native = fakeNative();
  const [done, failed] = [vi.fn(), vi.fn()];
  const visit = startVisit("somePage", ZelvoService.queryFunction);
  const ask = () => visit.ask("reSendOTP_KMB", record(), { timeout: 5, done, failed, about: "code" });
  ask();
  visit.forget("code");
  native.answer("request", { return: { resultCode: "0", otpId: "unwanted" } });
  ask();
  vi.advanceTimersByTime(11_000);
  expect(failed).toHaveBeenCalledExactlyOnceWith();
  native.answer("request", { return: { resultCode: "0", otpId: "late" } });
  expect(done).not.toHaveBeenCalled();
  vi.useRealTimers();
});

test("a refused code: a new one on the page's own field, or the OTP step again", () => {
  const native = fakeNative();
  const again = vi.fn();
  for (const authType of ["2", 0, "0"]) {
    const ask = { ...record(), authType, reCallFunctionName: again };
    ZelvoService.queryDoTransactionFunction("reSendOTP_KMB", ask, vi.fn());
    native.answer("request", { return: { resultCode: "OTP_FAIL_INPUT" } });
    native.answer("show", true);
  }
  expect(again).toHaveBeenCalledTimes(1);
});

test.each([
  [{ errorCode: "REQUEST_TIMEOUT", errorMsg: "x" }, undefined, "mes.time_out"],
  [{ errorCode: "OTHER", errorMsg: "x" }, undefined, "mes.service_error"],
  [{ errorCode: "REQUEST_TIMEOUT" }, true, "mes.service_error"],
  [undefined, false, "mes.connect_error"],
  [{ errorCode: "UNRESPONSIVE_HOST", errorMsg: "x" }, true, "mes.unresponsive_host"],
  [{ errorCode: "UNRESPONSIVE_HOST", errorMsg: "x" }, false, "mes.connect_error"],
] as const)("the platform's failure %o, with a network: %s", (problem, isNetworkConnected, key) => {
  const native = fakeNative();
  onFailure(problem);
  if (isNetworkConnected !== undefined) native.answer("network", { isNetworkConnected });
  expect(native.asked("show")?.[1]).toBe(texts[key]);
});

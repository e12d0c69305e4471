/*
 * Runs the bank services against a fake native side that records each call and lets the test
 * answer it. Requests pass through the wrappers in services.ts, which strip the sending options,
 * and the assertions read what reached native. The guard against double requests is shared by the
 * tests through ClientService, so one left closed would drop requests in later ones.
 */
import { expect, test, vi } from "vitest";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { ClientService, TransactionService, ZelvoService } from "./services.ts";

type Sent = { params: string; timeout: number };
const record = () => ({ mobileNo: "1", otpId: "O1", refId: null, transId: "T1", requestId: 12345, productCode: "P" });

test("ZelvoService gets some values only in the header, and a request doesn't contain how it is sent", () => {
  const native = fakeNative();
  const sent = () => native.lastArgs("request")?.[0] as Sent;
  const body = () => JSON.parse(sent().params)[0];
  ZelvoService.queryFunction("reSendOTP_KMB", { ...record(), _timeOut: 5 }, vi.fn());
  expect([sent().timeout, Object.keys(body())]).toEqual([5, ["mobileNo", "otpId", "refId", "header"]]);
  expect(body().header).toMatchObject({ transId: "T1", clientRequestId: "12345" });

  // A commit ignores `_timeOut`: 5 goes in, but the fixed commit timeout of 120,000 ms comes out.
  TransactionService.queryDoTransactionFunction("reSendOTP_KMB", { ...record(), _timeOut: 5 }, vi.fn());
  expect([sent().timeout, Object.keys(body())]).toEqual([120_000, [...Object.keys(record()), "header"]]);
});

test("native signs what a request asks for: only the header, also values, or nothing", () => {
  const native = fakeNative();
  const signed = (["header", ["100", "", 5], undefined] as const).map((_signature) => {
    // The last round must not find the signing call of the round before.
    native.calls.length = 0;
    ClientService.query("zelvo", "reSendOTP_KMB", { ...record(), header: { transId: "T1" }, _signature }, vi.fn());
    native.answer("sign", "S");
    const [, , sent] = native.lastArgs("invoke") as [string, string, { body: object }];
    // This answer reopens the guard; otherwise the next round's query would be dropped.
    native.answer("invoke", { resultCode: "0" });
    expect(sent.body).not.toHaveProperty("_signature");
    return String(native.lastArgs("sign")?.[0]).split("|T1")[1];
  });
  // "header" becomes an empty list, so nothing follows T1. The empty text among the values adds no
  // separator, and without `_signature` native isn't asked to sign.
  expect(signed).toEqual(["", "|100|5", undefined]);
});

test("after a refused OTP, the customer enters another on the page, or the given function runs if none is needed", () => {
  const native = fakeNative();
  const again = vi.fn();
  // Only the text "0" runs `again`: "2" isn't zero, and the number 0 is falsy, so both just clear
  // the OTP fields.
  for (const authType of ["2", 0, "0"]) {
    const ask = { ...record(), authType, reCallFunctionName: again };
    ZelvoService.queryDoTransactionFunction("reSendOTP_KMB", ask, vi.fn());
    native.answer("request", { return: { resultCode: "OTP_FAIL_INPUT" } });
    native.answer("show", true);
  }
  expect(again).toHaveBeenCalledTimes(1);
});

test("a second request is dropped until an answer has come or two seconds have passed, unless the caller opens the guard", () => {
  vi.useFakeTimers();
  const native = fakeNative();
  const ask = (more = {}) => ClientService.query("zelvo", "reSendOTP_KMB", { ...record(), ...more }, vi.fn());
  const sent = () => native.calls.filter(({ action }) => action === "invoke").length;
  ask();
  ask();
  expect(sent()).toBe(1);
  native.answer("invoke", { resultCode: "0" });
  ask();
  ask();
  expect(sent()).toBe(2);
  vi.advanceTimersByTime(2000);
  ask();
  ask();
  ClientService.doubleRequest = true;
  // The flag sends without closing the guard, so the plain request after it also goes out: 3 + 2 =
  // 5.
  ask({ flagCallManyFunc: true });
  ask();
  expect(sent()).toBe(5);
  vi.useRealTimers();
  // The last request closed the guard, and its fake timer won't reopen it.
  ClientService.doubleRequest = true;
});

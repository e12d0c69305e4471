import { expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { loadDeviceId } from "../native/device.ts";
import { setSystemCode } from "../native/systemCode.ts";
import { forgetUser, updateUser } from "../session/user.ts";
import { makeSignedHeader, type RequestHeader } from "./requestHeader.ts";

const built = (...asked: [Parameters<typeof makeSignedHeader>[0], Parameters<typeof makeSignedHeader>[1]?]) => {
  let header: RequestHeader | undefined;
  makeSignedHeader(asked[0], asked[1], (full) => {
    header = full;
  });
  return header;
};

test("the header has its fields in their order, from the caller, the session and the phone", () => {
  const native = fakeNative();
  updateUser({ userName: "0912345678", id: "71", sessionId: "s1", custId: "81", custNo: "C1" });
  loadDeviceId();
  native.answer("getDeviceId", "d1");
  setSystemCode("EWALLET");
  vi.setSystemTime(new Date("2025-02-03T05:07:09.004Z"));
  const header = built({ clientRequestId: 77, categoryCode: "D_BILL", sourceType: "COREPN", channelCode: "WEB", transId: null });
  vi.useRealTimers();
  expect(Object.entries(header ?? {}).map(([name, value]) => `${name}=${value}`)).toEqual([
    "zonedClientTime=1738559229004",
    "userName=0912345678",
    "sessionId=s1",
    "clientRequestId=77",
    "deviceId=d1",
    "providerCode=",
    "sourceType=COREPN",
    "sourceValue=",
    "sourceId=",
    "categoryCode=D_BILL",
    "systemCode=EWALLET",
    "channelCode=E_MOBILE",
    "clientTime=20250203050709.004",
    "custId=81",
    "custNo=C1",
    "transId=",
    "userId=71",
    "ip=127.1.1.1",
    "appVersion=1.0",
    "platform=Android",
    "platformVersion=14",
    "language=vi",
  ]);
  expect(built({ userName: 0 })?.userName).toBe("0");
  expect(built({ userName: {} })?.userName).toBe("0912345678");
});

test("native signs the header's values in the bank's order, then the caller's, without empty ones", () => {
  const native = fakeNative();
  updateUser({ userName: "u", id: "id", sessionId: "s" });
  loadDeviceId();
  native.answer("getDeviceId", "d");
  setSystemCode("sys");
  vi.setSystemTime(1000);
  const parts = { clientRequestId: 7, transId: "t", providerCode: "p", sourceType: "st", categoryCode: "c", sourceId: "si" };
  const asked = (...[data, signature]: Parameters<typeof built>) => {
    built(data, signature);
    return native.lastArgs("sign")?.[0];
  };
  expect(asked(parts, ["acc", "", null, 0, undefined, 5000])).toBe("1000|7|d|u|id|s|t|p|st|c|si|sys|acc|0|5000");
  expect(asked(parts, [])).toBe("1000|7|d|u|id|s|t|p|st|c|si|sys");
  forgetUser();
  expect(asked({ clientRequestId: 7 }, [""])).toBe("1000|7|d|sys");
  vi.useRealTimers();
});

test("without native's signature the header has none", () => {
  const native = fakeNative();
  const signatures: unknown[] = [];
  for (const answer of ["abc", "", undefined]) {
    makeSignedHeader({}, [], (header) => signatures.push("signature" in header && header.signature));
    if (answer === undefined) native.fail("sign");
    else native.answer("sign", answer);
  }
  expect(signatures).toEqual(["abc", false, false]);
});

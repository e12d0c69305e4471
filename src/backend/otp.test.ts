import { expect, test, vi } from "vitest";
import { fakeNative } from "../../phone/fakeNative.ts";
import { type OtpInit, openOTPPageAuto } from "./otp.ts";

test("without a type of code the transaction goes on at once; a type that can't be read never does", () => {
  const native = fakeNative();
  for (const authType of [undefined, 0, "0", "", null]) {
    const goOn = vi.fn();
    openOTPPageAuto({ authType, hiddenTransId: "H" }, goOn);
    expect(goOn.mock.calls).toEqual([[{ otp: null, otpId: "H", transId: "" }]]);
  }
  expect(native.calls).toEqual([]);

  const stopped = vi.fn();
  for (const [init, message] of [
    ["T1", "(1)"],
    [undefined, "(1)"],
    [{ authType: [] }, "(2)"],
    [{ authType: { nil: "true" } }, "(2)"],
    [{ authType: "SMS" }, "(2)"],
  ]) {
    openOTPPageAuto(init as OtpInit, stopped);
    expect(native.asked("show")?.[1]).toBe(`Phương thức xác thực không xác định ${message}!`);
  }
  expect(stopped).not.toHaveBeenCalled();
});

test("native asks for the code, and each shell gives it in its own way", () => {
  const goOn = vi.fn();
  const android = fakeNative();
  openOTPPageAuto({ authType: "2", hiddenTransId: "H", challengeCode: "C" }, goOn);
  expect(android.asked("openOTP")).toEqual([{ transId: "", otpStatus: 2, otpId: "H", hideTransId: true, challengeCode: "C" }]);
  android.answer("openOTP", "123456");
  expect(goOn.mock.lastCall?.[0]).toEqual({ otp: "123456", otpId: "H", transId: "" });

  const iphone = fakeNative("IPHONE");
  openOTPPageAuto({ authType: 2, transId: "T", hiddenTransId: "H" }, goOn);
  iphone.answer("openOTP", { otp: "654321", otpId: "H2", transId: "T" });
  expect(goOn.mock.lastCall?.[0]).toEqual({ otp: "654321", otpId: "H2", transId: "T" });
});

/*
 * Drives the app's own OTP pages on a simulated phone, through published names. Handlers are
 * passed as names too, here `loadHome`. Skipped time stands in for waiting, so the countdown can
 * be checked to the second.
 */
import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

// With null as the cancel handler, `fillPage` falls back to `openHome`; null options keep the
// question, hence the second tap.
test("cancelling on the app's own OTP page leads home if native gives no other function", async () => {
  const { callPage, see, tap } = await usePhone({ signedIn: true });
  callPage("openOTPSMSPage", null, "loadHome", null, null);
  await see(/02:5\d/);
  await tap("Hủy");
  await tap("Đồng ý");
  await see("Số dư ví");
});

// From 02:59, 115 seconds leave 01:04. The next 100 would use that up if the question didn't pause
// the countdown.
test("the countdown of the app's own OTP page pauses during a question, and the sixth digit sends the OTP", async () => {
  const { phone, callPage, see, tap, type, skipTime } = await usePhone({ signedIn: true });
  const open = () => callPage("openOTPSMSPage", '{"otpId":"none"}', "loadHome", "loadHome", '{"authType":1}');
  open();
  await see(/02:5\d/);
  await skipTime(115_000);
  await see(/01:0\d/);
  await tap("Hủy");
  await see("chắc chắn muốn huỷ giao dịch");
  await skipTime(100_000);
  await tap("Hủy");
  await see(/01:0\d/);

  // The letter is stripped on input, so the sixth digit submits without a tap on the continue
  // button.
  await type("Nhập mã xác thực", "12a3456");
  await see("Số dư ví");
  expect(phone.calls.filter(({ action }) => action === "encryptOTP").map(({ args }) => args)).toEqual([["123456"]]);

  // Showing the page again restores the full time, and so does a new OTP.
  open();
  await tap("Gửi lại mã");
  await tap("Đóng");
  await skipTime(180_000);
  await see("Thời gian xử lý mã xác thực (OTP) đã hết");
  await tap("Quay lại trang chủ");
  await see("Số dư ví");
});

test("after a payment whose answer is lost, the customer reads that it is being processed, and goes home", async () => {
  const { bank, callPage, see, closeDialog } = await usePhone({ signedIn: true });
  const pay = async () => {
    callPage("openOTPSMSPage", null, "loadHome");
    await see(/02:5\d/);
    callPage("TransactionService.queryDoTransactionFunction", "confirmEPayment", {});
    await closeDialog("đang được xử lý");
    await see("Số dư ví");
  };
  bank.answerNext("noConnection", "confirmEPayment");
  await pay();
  // An answer without a code doesn't say whether the money has moved
  bank.ask = async () => ({});
  // The replaced `ask` stays in place, so this run comes last.
  await pay();
});

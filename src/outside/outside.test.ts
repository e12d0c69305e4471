import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("a customer opens the envelope of lucky money and thanks its sender", async () => {
  const { bank, callPage, see, tap, closeDialog } = await usePhone({ signedIn: true });
  const { ask } = bank;
  bank.ask = async (fn, ...more) => (fn === "giveThanks4Gift" ? { resultCode: "0" } : ask(fn, ...more));
  const gift = { fromCustomerName: "Lan", userDo: "0987654321", amountTransfer: "50000", fromMessage: "Năm mới vui vẻ" };
  callPage("NotiGift.gotoDetailLXPage", gift, { transId: "L1" });
  await see("Lan - 0987654321");
  await tap("Chạm để mở lì xì");
  await see("50,000");
  await see("Năm mới vui vẻ");
  await tap("Cảm ơn");
  await closeDialog("gửi lời cám ơn đến Lan thành công");
  await see("Số dư ví");
});

test("the result of an operation on a deposit is shown with the bank's own picture, and the older dialogs open", async () => {
  const { phone, callPage, see, tap, notSee } = await usePhone({ signedIn: true });
  callPage("NotiBankService.loadDataService", [
    { areaType: 2, type: "IM", displayValue: "ic/ic_png/ic_fail.svg" },
    { areaType: 2, type: "FU", displayValue: "Tất toán không thành công" },
    { areaType: 4, displayName: "Số tiền", displayValue: "5.000.000 đ" },
  ]);
  await see("Tất toán không thành công");
  await see("5.000.000 đ");
  await notSee("ic_fail");
  const signs = phone.web.contentDocument?.querySelectorAll("#alertDetailBankServicePage .result img") ?? [];
  expect([...signs].map((sign) => sign.getAttribute("src"))).toEqual(["ic/ic_png/ic_fail.svg"]);
  callPage("AppUtil.confirmPopUp1", "Gửi lại <b>ngay</b>?", { btnCount: 2, label2: "Gửi" });
  await see("Gửi lại ngay?");
  await tap("Gửi");
  await notSee("Gửi lại ngay?");
  callPage("AppUtil.showLoginPopup1");
  await tap("Đăng nhập");
  await expect
    .poll(() => phone.calls.find(({ plugin }) => plugin === "LoginPlugin")?.args[0])
    .toMatchObject({ deviceName: "Máy để thử" });
});

import { expect, test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

const FIELD = "#passSettingPage_pass";

test("a settings password can be set, changed and turned off, even after wrong input", async () => {
  const { phone, tap, type, see, notSee, closeDialog, back, confirmWithCode, requestsTo } = await usePhone({ signedIn: true });
  const field = () => phone.web.contentDocument?.querySelector<HTMLInputElement>(FIELD)?.value;
  const enter = async (...entries: [asked: string, digits: string][]) => {
    for (const [label, digits] of entries) {
      await see(label);
      await type(FIELD, digits);
    }
  };
  const open = async () => {
    await tap("Cài đặt");
    await tap("Mật khẩu cài đặt");
  };
  await open();
  await notSee("Tắt mật khẩu");
  await enter(["Nhập mật khẩu cài đặt", "7777"], ["Nhập lại", "7777"]);
  await closeDialog("chọn mật khẩu khác");
  await enter(["Nhập mật khẩu cài đặt", "12a345"], ["Nhập lại mật khẩu cài đặt", "1235"]);
  await closeDialog("Mật khẩu không chính xác");
  expect(field()).toBe("1235");
  await enter(["Nhập lại", "1234"]);
  await see("đã được thiết lập thành công");
  expect(field()).toBe("");
  await tap("Đóng và quay lại");

  await open();
  await enter(["Nhập mật khẩu cũ", "4321"], ["Nhập mật khẩu mới", "2468"], ["Nhập lại mật khẩu mới", "2468"]);
  await see("Mật khẩu cũ không đúng");
  await back();
  await enter(["Nhập mật khẩu cũ", "1234"], ["Nhập mật khẩu mới", "7777"], ["Nhập lại mật khẩu mới", "7777"]);
  await closeDialog("chọn mật khẩu khác");
  await enter(["Nhập mật khẩu mới", "24"]);
  await see("● ● ─ ─");
  await tap("Quay lại");
  await enter(["Nhập mật khẩu cũ", "1234"], ["Nhập mật khẩu mới", "2468"], ["Nhập lại mật khẩu mới", "2468"]);
  await see("đã được thay đổi thành công");
  expect(requestsTo("updateSettingPassword").at(-1)).toMatchObject({
    actionCode: "CHANGE_SETTING_PASS",
    presentPassword: "1234",
    newPassword: "2468",
    confirmPassword: "2468",
    isSetupPassword: "Y",
    inputValue: "0912345678",
  });
  await tap("Đóng và quay lại");

  await open();
  await tap("Tắt mật khẩu cài đặt");
  await confirmWithCode();
  await see("đã được bỏ qua thành công");
  await tap("Đóng và quay lại");
  await open();
  await see("Nhập mật khẩu cài đặt");
});

test("what was entered is gone once the customer leaves the page", async () => {
  const { phone, tap, type, see, back } = await usePhone({ signedIn: true });
  await tap("Cài đặt");
  await tap("Mật khẩu cài đặt");
  await type(FIELD, "1234");
  await see("Nhập lại");
  await type(FIELD, "12");
  await back();
  await expect.poll(() => phone.front).toBe("native");
  const page = phone.web.contentDocument?.querySelector("#passSettingPage");
  expect([page?.querySelector("input")?.value, page?.querySelector("label")?.textContent]).toEqual(["", "Nhập mật khẩu cài đặt"]);
});

test("the customer can't leave while the password is being saved, and reads where to check if no answer comes", async () => {
  const { phone, bank, tap, type, see, closeDialog, back, skipTime } = await usePhone({ signedIn: true });
  const enter = async (...entries: [asked: string, digits: string][]) => {
    await tap("Cài đặt");
    await tap("Mật khẩu cài đặt");
    await see(entries[0]?.[0] ?? "");
    bank.answerNext("none", "updateSettingPassword");
    for (const [label, digits] of entries) {
      await see(label);
      await type(FIELD, digits);
    }
  };
  await enter(["Nhập mật khẩu cài đặt", "1234"], ["Nhập lại mật khẩu cài đặt", "1234"]);
  await expect.poll(() => phone.loading).toBe(true);
  await see("Nhập lại mật khẩu cài đặt");
  await back();
  expect(phone.front).toBe("web");
  await skipTime(200_000);
  await closeDialog("mở lại mục Mật khẩu cài đặt");
  // The page now asks for the old password, and does so whether it is changed or not
  await enter(["Nhập mật khẩu cũ", "1234"], ["Nhập mật khẩu mới", "2468"], ["Nhập lại mật khẩu mới", "2468"]);
  await skipTime(200_000);
  await closeDialog("thử mật khẩu mới trước");
});

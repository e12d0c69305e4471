import { expect, test } from "vitest";
import { UITYPE } from "../src/core/constants.ts";
import { usePhone } from "./person.ts";
import { SERVICES } from "./shell/home/services.ts";

test("the home screen has a tile for every screen type", () => {
  const tiles = new Set(SERVICES.flatMap((group) => group.services.map((service) => service.uiType)));
  expect(Object.values(UITYPE).filter((type) => !tiles.has(type))).toEqual([]);
});

test("a customer can open a page, go back with the phone's key and change to English", async () => {
  const { phone, tap, see, back } = await usePhone();
  await tap("Cài đặt");
  await tap("Liên hệ");
  await see("hotro@moravo.example");
  expect(phone.front).toBe("web");
  await tap(".ui-page-active a[href^=tel]");
  await see(/^Gọi 1/);

  await back();
  await see("Tiếng Việt");
  await tap("English");
  await see("Terms of use");
  await tap("Terms of use");
  await see("Terms of use Moravo");
});

test("a service that needs a sign-in opens by itself after it", async () => {
  const { phone, tap, type, see } = await usePhone();
  await tap("Điện");
  await see("Quý khách phải đăng nhập");
  await tap("Đồng ý");
  await type("Mật khẩu", "wrong");
  await tap("Đăng nhập");
  await see("Mật khẩu không đúng");
  await type("Mật khẩu", "1234");
  await tap("Đăng nhập");
  await see("Chọn nhà cung cấp");
  expect(phone.front).toBe("web");
});

test("customers can change their password on native's screen, where the app sends them", async () => {
  const { callPage, tap, type, see, closeDialog } = await usePhone({ signedIn: true });
  const changePassword = async (current: string, again: string) => {
    await type("Mật khẩu hiện tại", current);
    await type("Mật khẩu mới", "an-toàn-hơn");
    await type("Nhập lại mật khẩu mới", again);
    await tap("[role=dialog] .main");
  };
  callPage("RouteHelper.openChangePasswordPage");
  await tap("Mở Cài đặt");
  await tap("Đổi mật khẩu");
  await changePassword("4321", "an-toàn-hơn");
  await see("Mật khẩu hiện tại không đúng");
  await changePassword("1234", "an-toàn");
  await see("không giống nhau");
  await changePassword("1234", "an-toàn-hơn");
  await see("Đã đổi mật khẩu");

  await tap("Đăng xuất");
  await closeDialog("đăng xuất khỏi ứng dụng");
  await tap("Đăng nhập");
  await type("Mật khẩu", "1234");
  await tap("[role=dialog] .main");
  await see("Mật khẩu không đúng");
  await type("Mật khẩu", "an-toàn-hơn");
  await tap("[role=dialog] .main");
  await tap("Trang chủ");
  await see("Số dư ví Pennivo");
});

test("a customer with too old a web view reads so at the start and at every service", async () => {
  const { phone, see, tap, back } = await usePhone({ missingGlobal: "structuredClone" });
  await see("Điện thoại cần được cập nhật");
  await back();
  await tap("Điện");
  await see("Your phone needs an update");
  expect(phone.front).toBe("web");
});

test("native can call a function by name or path, with texts, JSON, records or no parameters", async () => {
  const { callPage, see, tap } = await usePhone();
  const calls: [call: [string, ...unknown[]], shown: string][] = [
    [["openStaticPage", "NEWS"], "Trang nội dung chưa được khai báo"],
    [["RouteHelper.redirect"], "Tham số không hợp lệ"],
    [["RouteHelper.redirect", '{"uiType":"UINews","code":"D_NEWS"}'], "Chức năng chưa được khai báo"],
    [["RouteHelper.redirect", { uiType: "UINews" }], "Tham số không hợp lệ"],
    [["RouteHelper.redirect", { uiType: "toString", categoryCode: "constructor" }], "Chức năng chưa được khai báo"],
  ];
  callPage("RouteHelper.noSuchEntry", "1");
  callPage("document.body.remove");
  for (const [call, shown] of calls) {
    callPage(...call);
    await see(shown);
    await tap("Đóng");
  }
});

test("a text from native with a script in it is shown as a text", async () => {
  const { phone, callPage, see } = await usePhone();
  const hostile = '<img src="x" onerror="document.title=1">Hà Nội';
  phone.storage.setItem("phone.config.CONTACT_MRVH/CONFIG_CONTACT_MRVH", JSON.stringify({ address: hostile }));
  callPage("RouteHelper.redirectContactPage");
  await see(hostile);
  // Values that the bank hasn't configured stay as the page has them
  await see("hotro@moravo.example");
});

test("native says so when a service has no screens", async () => {
  const { tap, see } = await usePhone({ signedIn: true });
  await tap("Đăng ký vay");
  await see("Chưa có màn hình cho dịch vụ này");
});

test("two phones can run side by side, each with its own customer and language", async () => {
  const [first, second] = await Promise.all([usePhone({ signedIn: true }), usePhone({ platform: "iOS", language: "en" })]);
  await first.see("Số dư ví");
  await second.see("Sign in to see your balance");
  await second.tap("Electricity");
  await second.see("You must be logged in");
  await first.notSee("You must be logged in");
});

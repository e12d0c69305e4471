import { expect, test, vi } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("a change of language updates the page on screen, or opens the home screen if that page was removed", async () => {
  const { phone, native, see, notSee, tap, back } = await usePhone({ signedIn: true });
  native("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  const heard = vi.fn();
  phone.web.contentWindow?.addEventListener("event.i18n.LOAD_MESSAGE_SUCCESS", heard);
  native("changeCurrentLanguage", "en");
  await see("Contact");
  await notSee("Liên hệ");
  expect(heard).toHaveBeenCalledOnce();
  await see("18 phố Vĩnh An");

  native("RouteHelper.openChangePasswordPage");
  await see("Change your sign-in password");
  native("openStaticPage", "TERM");
  await see("Terms of use");
  await tap("See all the terms");
  await expect.poll(() => phone.web.contentDocument?.querySelector(".ui-page-active")?.id).toBe("termsOfUsePage");
  native("changeCurrentLanguage", "vi");
  await see("Số dư ví Pennivo");
  expect(phone.front).toBe("native");

  // The page below the one on screen is removed, too
  native("RouteHelper.gotoTermUsePage");
  await see("Điều khoản");
  native("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  native("changeCurrentLanguage", "en");
  await see("Contact");
  await back();
  await expect.poll(() => phone.front).toBe("native");
});

test("the app works even if native never answers about the language", async () => {
  const { phone, native, see, reload } = await usePhone();
  phone.next("none", "LanguagePlugin.currentLanguage");
  await reload();
  native("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  phone.next("none", "LanguagePlugin.setLanguage");
  native("changeCurrentLanguage", "en");
  await see("Contact");
});

test("if a view can't be loaded, the customer is told, and the screen before keeps working", async () => {
  const missing = ["views.json", "term-use.html"];
  const { phone, native, see, tap, back } = await usePhone({ missing });
  native("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  native("RouteHelper.gotoTermUsePage");
  await see("Dịch vụ không sẵn sàng");
  await tap("Đóng");
  await see("Liên hệ");
  expect(phone.loading).toBe(false);

  missing.length = 0;
  native("RouteHelper.gotoTermUsePage");
  await see("Điều khoản");
  await back();
  await see("Liên hệ");
  await back();
  await see("Đăng nhập");
});

test("the back key first closes what lies over the page", async () => {
  const { native, see, notSee, back } = await usePhone();
  native("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  native("AppUtil.confirmPopUp", "Phí 5.000 đ");
  await see("Phí 5.000 đ");
  await back();
  await notSee("Phí 5.000 đ");
  await see("Liên hệ");
  await back();
  await see("Đăng nhập");
});

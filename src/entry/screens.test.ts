/*
 * Runs the whole app on a simulated phone and checks what the customer sees after native's calls,
 * taps and the back key. Each test starts its own phone with `usePhone`, calls published functions
 * through `callPage`, and then waits with `see` or `poll`, since screens change asynchronously.
 */
import { expect, test, vi } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("a change of language updates the page on screen, or opens the home screen if that page was removed", async () => {
  const { phone, callPage, see, notSee, tap, back } = await usePhone({ signedIn: true });
  callPage("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  // Listens in the app's own window, where other modules would hear the event. It must be
  // registered before the language changes, or the event would be missed.
  const heard = vi.fn();
  phone.web.contentWindow?.addEventListener("event.i18n.LOAD_MESSAGE_SUCCESS", heard);
  callPage("changeCurrentLanguage", "en");
  await see("Contact");
  await notSee("Liên hệ");
  expect(heard).toHaveBeenCalledOnce();
  await see("18 phố Vĩnh An");

  callPage("RouteHelper.openChangePasswordPage");
  await see("Change your sign-in password");
  callPage("openStaticPage", "TERM");
  await see("Terms of use");
  await tap("See all the terms");
  await expect.poll(() => phone.web.contentDocument?.querySelector(".ui-page-active")?.id).toBe("termsOfUsePage");
  callPage("changeCurrentLanguage", "vi");
  await see("Số dư ví Pennivo");
  // The terms page was on screen when the language changed. It isn't updated like the contact page
  // but removed, so native's home screen takes its place.
  expect(phone.front).toBe("native");

  // The page below the one on screen is removed, too
  callPage("RouteHelper.gotoTermUsePage");
  await see("Điều khoản");
  callPage("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  callPage("changeCurrentLanguage", "en");
  await see("Contact");
  await back();
  await expect.poll(() => phone.front).toBe("native");
});

test("the app works even if native never answers about the language", async () => {
  const { phone, callPage, see, reload } = await usePhone();
  // Set between the first start and the reload, so that the second start is the one whose question
  // about the language stays unanswered.
  phone.answerNext("none", "LanguagePlugin.currentLanguage");
  await reload();
  callPage("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  phone.answerNext("none", "LanguagePlugin.setLanguage");
  callPage("changeCurrentLanguage", "en");
  await see("Contact");
});

test("if a view can't be loaded, the customer is told, and the screen before keeps working", async () => {
  const missingFiles = ["views.json", "term-use.html"];
  const { phone, callPage, see, tap, back } = await usePhone({ missingFiles });
  callPage("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  callPage("RouteHelper.gotoTermUsePage");
  await see("Dịch vụ không sẵn sàng");
  await tap("Đóng");
  await see("Liên hệ");
  // A failed load must also end its wait, or the indicator would cover the page that the customer
  // has returned to.
  expect(phone.loading).toBe(false);

  // Empties the array in place, because the phone was given this same array. From here on the
  // files can be loaded, and the next call shows that the earlier failure isn't remembered.
  missingFiles.length = 0;
  callPage("RouteHelper.gotoTermUsePage");
  await see("Điều khoản");
  await back();
  await see("Liên hệ");
  await back();
  await see("Đăng nhập");
});

test("the back key first closes a dialog over the page", async () => {
  const { callPage, see, notSee, back } = await usePhone();
  callPage("RouteHelper.redirectContactPage");
  await see("Liên hệ");
  callPage("AppUtil.confirmPopUp", "Phí 5.000 đ");
  await see("Phí 5.000 đ");
  await back();
  await notSee("Phí 5.000 đ");
  await see("Liên hệ");
  await back();
  await see("Đăng nhập");
});

test("native's page for notices leads to the list, as it can't say whether there are any", async () => {
  const { callPage, tap, see } = await usePhone({ signedIn: true });
  callPage("changePageMobile", "popup");
  await tap("Xem thông báo");
  await see("Điện lực");
});

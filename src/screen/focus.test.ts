import { expect, test } from "vitest";
import { usePhone } from "../../phone/person.ts";

test("the focus moves to what was opened or found, or beside what was removed", async () => {
  const { phone, tap, type, see, back, callPage, skipTime } = await usePhone({ signedIn: true });
  const focused = () => phone.web.contentDocument?.activeElement;
  const isAt = (selector: string, text = "") =>
    expect
      .poll(() => Boolean(focused()?.matches(selector) && focused()?.textContent?.includes(text)), { message: selector })
      .toBe(true);
  const goHome = async () => {
    callPage("loadHome");
    await skipTime(1000);
  };

  await tap("Sao kê");
  await see("kính lúp");
  await isAt("h1", "Sao kê");
  await tap(".i-search");
  await isAt("#statementTranferPage_content", "Cong ty Hai Dang");
  await goHome();

  await tap("Điện");
  await tap("Chọn nhà cung cấp");
  await tap("Điện lực Sông Hồng");
  await type("#payElectricQueryPage_paymentCode", "PD0100765434\n");
  await see("Số tiền");
  await isAt(".search_billInfo");
  await goHome();

  await tap("Danh bạ giao dịch");
  await tap(".sliding > div");
  await isAt(".sliding > button", "Sửa");
  await goHome();

  await tap("Thông báo");
  await tap(".sliding .danger");
  await tap("Đồng ý");
  await isAt("li.sliding");
  await goHome();

  await tap("Tặng quà");
  for (const number of ["0987654321", "0977010203"]) {
    await type("#giftChooseUserPage_phone", number);
    await tap("#giftChooseUserPage_add");
    await see(number);
  }
  await tap("[data-phone='0987654321']");
  await isAt("li", "0977010203");
  await tap("#giftChooseUserPage_continue");
  await tap("100,000");
  await tap("#giftChooseMoneyPage_continue");
  await tap("#giftChooseImagePage_preview");
  await isAt("[role=dialog][aria-label='Xem trước']");
  expect(focused()?.querySelector("img")?.alt).toBe("Lì xì Tết 1");
  await back();
  await isAt("#giftChooseImagePage_preview");
  await tap("#giftChooseImagePage_send");
  await see("Mẫu thiệp");
  // Nothing on this page can have the focus, so the oldest web views could scroll it by keyboard only like this
  await expect
    .poll(() => phone.web.contentDocument?.querySelector("#giftChooseConfirmPage [data-role=content][tabindex='0']"))
    .toBeTruthy();
});

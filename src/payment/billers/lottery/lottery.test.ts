import { expect, test } from "vitest";
import { payAndCheckTotal } from "../../../../phone/person/payAndCheckTotal.ts";
import { usePhone } from "../../../../phone/person.ts";

test("a lottery company is paid by its account number, with the holder and the message that the bank returns", async () => {
  const person = await usePhone({ signedIn: true });
  const { phone, tap, type, see, callPage, closeDialog, requestsTo, back } = person;
  // An older entry has a provider, but no account number
  callPage(
    "RouteHelper.redirect",
    { uiType: "UISouthLottery_List", categoryCode: "D_PAYBILL_LOTTERY", helpType: 1 },
    { providerCode: "0070999", providerName: "Ai đó" },
  );
  await type("Số tiền muốn nộp (đ)", "3000000");
  await tap("Tiếp tục");
  await closeDialog("Xin vui lòng chọn nhà cung cấp");
  await tap("Chọn nhà cung cấp");
  await tap("Xổ số Kiến thiết Rạch Giá");
  // The company's code opens its guide, but is never paid
  await tap(".ui-page-active .ic_alert");
  const guide = () => phone.calls.find(({ action }) => action === "userGuide")?.args[0];
  await expect.poll(guide).toMatchObject({ providerCode: "XSRG" });
  await see("Xác nhận bằng mã OTP");
  await back();
  await tap("Tiếp tục");
  await closeDialog("Quý khách chưa nhập lời nhắn");
  await type("Lời nhắn", "Đại lý 12 @");
  await tap("Tiếp tục");
  await closeDialog("Lời nhắn có ký tự lạ.");
  await type("Lời nhắn", "Đại lý 12");
  await tap("Tiếp tục");
  await see("CTY XSKT RACH GIA");
  await see("Số tiền nộp (đ) 3,000,000 Lời nhắn Đại lý 12 Nội dung chuyển khoản DAI LY 12");
  await payAndCheckTotal(person, "3,002,200");
  expect(requestsTo("initTransactionTransfer").at(-1)).toMatchObject({
    header: { providerCode: "" },
    accountTrans: { creditAccountNo: "007012345678", amount: 3_002_200, description: "DAI LY 12" },
  });
  await tap("Đăng ký nhắc thanh toán hóa đơn");
  await tap("Lưu và quay lại");
  await tap("Danh bạ giao dịch");
  await see(/Xổ số Kiến thiết Rạch Giá [^\d]+ 007012345678/);
});

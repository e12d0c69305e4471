import { expect, test } from "vitest";
import { type Person, usePhone } from "../../../phone/person.ts";
import type { FunctionName } from "../../backend/functions.ts";

const CODE = "[maxlength='30']";

async function query({ type, tap }: Person, code: string): Promise<void> {
  await type(CODE, code);
  await tap("Tra cứu");
}

/** Pays from the confirmation to the receipt, and expects one commit by this function. */
async function pay({ tap, confirmWithCode, see, requestsTo }: Person, commit: FunctionName): Promise<void> {
  await tap("Thanh toán");
  await confirmWithCode();
  await see("Thanh toán thành công");
  expect(requestsTo(commit)).toHaveLength(1);
}

test("the first request of a tuition payment includes the fees, and has the code as it was typed", async () => {
  const person = await usePhone({ signedIn: true });
  const { tap, see, requestsTo } = person;
  await tap("Học phí theo kỳ");
  await tap("Chọn nhà cung cấp");
  await tap("Trường THPT Chu Văn");
  await query(person, "hs-2105b7");
  await see("Số tiền 387,500");
  await tap("Tiếp tục");
  await see("389,700");
  await pay(person, "doPaymentTuition");
  await see("Mã khách hàng: hs-2105b7");
  expect(requestsTo("initTransactionPayment").at(-1)).toMatchObject({ totalAmount: 389_700, receiveAccount: "hs-2105b7" });
});

test("a bill that the provider requires is ticked, and a settledAmount takes the place of the sum", async () => {
  const person = await usePhone({ signedIn: true });
  const { tap, see } = person;
  await tap("Điện");
  await tap("Chọn nhà cung cấp");
  await tap("Điện lực Sông Hồng");
  await query(person, "pd19");
  // The oldest bill, and the latest, which is required
  await see("Số tiền 858,400 đ");
  await tap("Tiếp tục");
  await pay(person, "doPaymentBill");

  await tap("Đóng và quay lại");
  await tap("Nước");
  await tap("Chọn nhà cung cấp");
  await tap("Nước sạch Tô Lịch");
  await query(person, "tl15");
  await see("Số tiền 1,108,600 đ");
  await tap("Tiếp tục");
  await tap("Thanh toán");
  await see("1,110,800 đ");
});

test("a customer reads the bank's refusal as soon as they tick a booking, and can pay for another", async () => {
  const person = await usePhone({ signedIn: true });
  const { bank, tap, see, skipTime, closeDialog, requestsTo } = person;
  await tap("Vé tàu");
  await tap("Chọn nhà cung cấp");
  await tap("Xe khách Phương Đông");
  await query(person, "xk_20275");
  await see("Số tiền 358,500");
  bank.answerNext("failure", "getPromocy");
  await tap("#payTransportQueryPage_bill2");
  await closeDialog("Yêu cầu không thực hiện được");
  await tap("#payTransportQueryPage_bill1");
  await skipTime(100);
  expect(requestsTo("getPromocy").at(-1)).toMatchObject({ amount: 371_200, extValue: "XKPD" });
  await tap("Tiếp tục");
  await see("373,400");
  await pay(person, "doPaymentBill");
  await see("Mã khách hàng: xk_20275");
  expect(requestsTo("initTransactionPayment").at(-1)).toMatchObject({ totalAmount: 373_400, billInfos: { length: 1 } });
});

test("a subscriber can pay several bills, by a code from the keyboard, the transaction book or the contacts", async () => {
  const person = await usePhone({ signedIn: true });
  const { phone, bank, tap, see, notSee, closeDialog, back } = person;
  await tap("Di động trả sau");
  await tap("Chọn nhà cung cấp");
  await tap("Mạng di động Hải Xuân");
  await query(person, "+84 905 112 237");
  await see(/0905112237 .*Số tiền [\d,]+ đ/);

  // A payee isn't filled in if the providers fail to load
  bank.answerNext("noConnection", "getListProvider");
  await tap("Danh bạ giao dịch");
  await tap("0905112238");
  await closeDialog("Không kết nối được tới ngân hàng.");
  await see("Tiếp tục");

  await tap("Danh bạ giao dịch");
  await tap("0905112238");
  await see("Mạng di động Hải Xuân");
  await notSee("Tiếp tục");
  await tap(".ui-page-active .ic_alert");
  await see("Xác nhận bằng mã OTP");
  expect(phone.calls.find(({ action }) => action === "userGuide")?.args[0]).toMatchObject({ providerCode: "MBHX" });
  await back();
  await tap("#payPostpaidQueryPage_providerName");
  await tap("Mạng di động Hải Xuân");
  await see("Nhập số điện thoại");
  await query(person, "0905112238");
  await tap("#payPostpaidQueryPage_bill2");
  await see("Số tiền 829,400");

  await tap("Danh bạ");
  await tap("Dũng sửa xe");
  await see("0968123123");
  await notSee("Tiếp tục");
  await query(person, "0905112238");
  await tap("#payPostpaidQueryPage_bill2");
  await see("Số tiền 829,400");
  await tap("Tiếp tục");
  await see("831,600");
  await pay(person, "doPaymentBill");
  await see("Mã khách hàng: 0905112238");
});

test("one provider's single bill is confirmed without a total, and a provider of another kind opens on its own page", async () => {
  const person = await usePhone({ signedIn: true });
  const { tap, see, notSee, back } = person;
  const confirm = async (provider: string, code: string) => {
    await tap("#payPostpaidQueryPage_providerName");
    await tap(provider);
    await see(provider);
    await query(person, code);
    await tap("Tiếp tục");
    await see("Xác nhận thanh toán");
  };
  await tap("Internet, truyền hình");
  await confirm("Viễn thông Lam Sơn", "lamson 0241");
  await see("Tiền cước (đ) 325,900 Phí dịch vụ (đ) 3,300");
  await notSee("Tổng số tiền");
  await back();
  await confirm("Mạng di động Hải Xuân", "0905112231");
  await see(/Tổng số tiền \(đ\) 328,100 .* Tổng số tiền \(đ\) 328,100/);
  await back();
  await tap("#payPostpaidQueryPage_providerName");
  await tap("Truyền hình cáp Hoa Sen");
  await see("Nhập số hợp đồng");
});

test("a deposit goes to the only firm, and must be within its smallest amount and the balance", async () => {
  const person = await usePhone({ signedIn: true });
  const { tap, type, see, notSee, closeDialog, bank } = person;
  await tap("Chứng khoán");
  await see("Chứng khoán Vạn Niên");
  await query(person, "008c123454");
  for (const [amount, reason] of [
    ["", "Số tiền muốn nộp không được để trống"],
    ["99999", "Số tiền tối thiểu cho giao dịch là 100,000 (đ)"],
    // Enough for the amount, but not for the fee
    ["12480000", "Số dư của Quý khách không đủ: kể cả phí, tổng số tiền là 12,482,200 đ"],
  ] as const) {
    await type("#payVietCapitalQueryPage_amount", amount);
    await tap("Tiếp tục");
    await closeDialog(reason);
  }
  await query(person, "008c123455");
  await notSee(/Số tiền [\d,]+ đ/);
  await type("#payVietCapitalQueryPage_amount", "100000");
  await tap("Tiếp tục");
  await see("102,200");
  await pay(person, "doTopup");
  await see("Mã khách hàng: 008c123455");
  expect(bank.customers[0]?.balances.wallet).toBe(12_480_000 - 102_200);
});

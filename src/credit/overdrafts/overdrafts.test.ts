/*
 * Plays through the overdraft services on a simulated phone and checks what the customer sees and
 * what the bank is asked. The tests tap and type by visible text, and some replace the bank's
 * `ask` or hold back an answer to bring about unusual data or timing. Amounts follow from the
 * simulated customer's starting data, so a change there shifts the expected numbers. The cases
 * cover drawing, repaying, a pledged deposit's page, and amounts that are signed, fractional or
 * unreadable.
 */
import { expect, test } from "vitest";
import { changeAnswers } from "../../../phone/person/changeAnswers.ts";
import { usePhone } from "../../../phone/person.ts";
import { toArray } from "../../core/values.ts";

test("a customer draws money from an overdraft into the wallet, and repays a part of it", async () => {
  const { bank, tap, type, see, closeDialog, confirmWithCode } = await usePhone({ signedIn: true });
  // A single wallet account isn't always marked as primary
  changeAnswers(bank, "getCustomerAccount", ({ customerAccount }) => ({
    customerAccount: toArray(customerAccount).map(({ account }) => ({ account: { ...account, primaryAccount: "0" } })),
  }));
  const draw = "#detailOverDraft_withdraw_amountToPay";
  await tap("Rút thấu chi");
  await tap("Số tài khoản vay 0600OD0088");
  await tap("Tiếp tục");
  await closeDialog("chưa nhập số tiền");
  // One đồng above the 65,000,000 that can still be drawn. The next attempt uses exactly that
  // amount, so both sides of the boundary are tested.
  await type(draw, "65000001");
  await tap("Tiếp tục");
  await closeDialog("vượt quá hạn mức");
  await type(draw, "65000000");
  await tap("Tiếp tục");
  await confirmWithCode();
  await see("Số tiền chuyển về Ví lần này (đ) 65,000,000");
  await tap("Đóng và quay lại");

  const repay = "#detailOverDraft_tranfer_amountToPay";
  await tap("Trả nợ vay");
  // Nothing has been drawn from this overdraft, so there is nothing to repay and a dialog stops
  // the customer.
  await tap("Số hợp đồng 0600OD0089");
  await closeDialog("chưa rút tiền Vay về Ví");
  await tap("Số hợp đồng 0600OD0088");
  await see("khả dụng 77,480,000");
  // Again one đồng too many, this time against the balance of the wallet.
  await type(repay, "77480001");
  await tap("Tiếp tục");
  await closeDialog("không đủ tiền");
  await type(repay, "70000000");
  await tap("Tiếp tục");
  await confirmWithCode();
  // The debt began at 35,000,000, rose to 100,000,000 with the drawing, and falls to 30,000,000
  // with the repayment of 70,000,000.
  await see("Dư nợ hiện tại (đ) 30,000,000");
  // The wallet held 12,480,000 at first: adding 65,000,000 gives 77,480,000, and taking off
  // 70,000,000 leaves 7,480,000.
  expect(bank.customers[0]?.balances.wallet).toBe(7_480_000);
  await tap("Đóng và quay lại");
  await tap("Đóng thấu chi");
  await see("tự động tất toán khi đến hạn");
});

test("an overdraft is repaid with the chosen amount and account, even if the accounts load late", async () => {
  const { tap, type, see, holdAnswer, requestsTo } = await usePhone({ signedIn: true });
  await tap("Trả thấu chi");
  // `holdAnswer` returns a function that lets the answer through, so the amount can be typed while
  // the accounts are still on their way.
  const accounts = holdAnswer("getListSourceAccountLink");
  await tap("Số tài khoản vay 0600OD0088");
  await type("#detailOverDraft_tranfer_amountToPay", "9999999");
  // Set before the other account is tapped, so that its balance is still awaited while the new
  // amount is typed.
  const balance = holdAnswer("getBalanceAmount");
  accounts();
  await tap("Ví 0912345678");
  // The amount typed before the accounts came has survived their arrival.
  await see("9,999,999");
  await tap("Tài khoản thanh toán");
  // The amount typed before was for the other account
  await see("Số tiền đề nghị trả nợ (đ) Nhập số tiền");
  await type("#detailOverDraft_tranfer_amountToPay", "1234567");
  // The late balance must not wipe the amount typed in the meantime. The request checked at the
  // end still has 1234567.
  balance();
  await see("khả dụng 86,250,000");
  await tap("Tiếp tục");
  await see("Nhập mã OTP");
  expect(requestsTo("initTransferOverdraftAccount")).toMatchObject([{ ovdAmount: "1234567", accountEwallet: "100200300401" }]);
});

test("no overdraft is repaid from an account that the customer hasn't seen", async () => {
  const { tap, type, see, holdAnswer, requestsTo } = await usePhone({ signedIn: true });
  await tap("Trả thấu chi");
  const accounts = holdAnswer("getListSourceAccountLink");
  await tap("Số tài khoản vay 0600OD0088");
  await type("#detailOverDraft_tranfer_amountToPay", "1234567");
  // This tap comes before the accounts have arrived, when the page can't yet say where the money
  // will come from.
  await tap("Tiếp tục");
  accounts();
  await see(/Tiền sẽ được trích từ .*0912345678/);
  // The early tap isn't stored up and carried out once the accounts arrive. A fresh tap is needed,
  // and that one leads to the OTP.
  expect(requestsTo("initTransferOverdraftAccount")).toEqual([]);
  await tap("Tiếp tục");
  await see("Nhập mã OTP");
});

test("an overdraft's details open the page of a deposit that secures it, and the back key leads back to them", async () => {
  const { tap, see, back } = await usePhone({ signedIn: true });
  await tap("Tra cứu thấu chi");
  await tap("Số tài khoản thấu chi 0600OD0089");
  // The total of 0 is followed directly by the loan information, so a row between them would break
  // the match.
  await see("Tổng số (đ) 0 Thông tin khoản vay");
  await back();
  await tap("Số tài khoản thấu chi 0600OD0088");
  await see("Dư nợ hiện tại (đ) 35,000,000");
  await tap("060012346689");
  await see(/Chi tiết khoản tiền gửi tiết kiệm.* 060012346689 .* Mở online trên Moravo/);
  await back();
  await see("Dư nợ hiện tại (đ) 35,000,000");
});

/**
 * The amounts in these texts differ from one another, so a value shown under the wrong label is
 * noticed.
 */
const BY_PERIOD = "Số tiền gốc tại ngày đáo hạn (đ) 900";
const WITHDRAWN = "Số tiền gốc và lãi tại ngày tất toán (đ) 850";
const TAKEN_BACK = "Số tiền lãi thoái chi nếu tất toán trước hạn (đ) 55";

// A row gives the interest type, the fields to change, and the texts expected at the end of the
// term and for an early withdrawal. In the "QK" row the interest received and the interest taken
// back are "0", and neither appears in the expected text.
test.each([
  ["CK", {}, "Số tiền gốc và lãi dự kiến tại ngày đáo hạn (đ) 990", WITHDRAWN],
  [
    "DK",
    {},
    `Số tiền lãi trả trước kỳ (đ) 90 ${BY_PERIOD}`,
    `Tổng số tiền lãi đã nhận (đ) 90 ${TAKEN_BACK} Tổng số tiền thực nhận nếu tất toán trước hạn (đ) 850`,
  ],
  ["MK", {}, BY_PERIOD, `Số tiền lãi đã nhận (đ) 60 ${TAKEN_BACK} ${WITHDRAWN}`],
  ["QK", { accruedInterest: "0", totalRegressAmount: "0" }, BY_PERIOD, WITHDRAWN],
])(
  "the page of a pledged deposit with the interest type %s shows what it pays at its end and if withdrawn early",
  async (method, changed, atEnd, early) => {
    const { bank, tap, see } = await usePhone({ signedIn: true });
    // Kept before `bank.ask` is replaced. Calling `bank.ask` from inside the replacement would
    // call itself without end.
    const { ask } = bank;
    // `changed` is spread last so that a row's fields override the defaults. Here 900 plus
    // interest of 90 makes the 990 at the end of the term.
    const deposit = {
      ...{ savingsInterestType: method, channel: "TELLER", inviteCode: "0988", autoRollOver: "N", tdAmount: "900" },
      ...{ totalAmount: "990", totalBeforeInterest: "90", accruedInterest: "60", totalRegressAmount: "55" },
      ...{ interestExpect: "5", totalAmountExpect: "850", ...changed },
    };
    // In some answers the deposit's fields stand at the top, without `coreAccount`
    const answer = { resultCode: "0", ...(method === "CK" ? deposit : { coreAccount: deposit }) };
    bank.ask = async (fn, ...more) => (fn === "savViewSavingDetail" ? answer : ask(fn, ...more));
    await tap("Tra cứu thấu chi");
    await tap("Số tài khoản thấu chi 0600OD0088");
    await tap("060012346689");
    await see(`${atEnd} Hình thức đáo hạn Tự động đóng`);
    // One unbroken text from the heading to the button, so an extra row in this part makes the
    // test fail.
    await see(`tiết kiệm Moravo Thông tin nếu tất toán tiết kiệm trước hạn Lãi dự tính (đ) 5 ${early} Đóng và quay lại`);
  },
);

test("an overdraft can be repaid though its used amount has a minus sign, and the customer must agree to another booking date", async () => {
  const { bank, tap, type, see, requestsTo } = await usePhone({ signedIn: true });
  const { ask } = bank;
  bank.ask = async (fn, ...more) => {
    // The debt is -5000000 and the customer repays 5000000, which works only if the sign is
    // disregarded. The overdraft is also a single record here, not an array.
    const overdraft = { ovdAccountNo: "OD1", ovdOwner: "Minh Anh", ovdLimit: "9000000", ovdUtilisation: "-5000000" };
    const list = { resultCode: "0", listOverDraft: overdraft, ovdTotalUtilisation: "-5000000", coreWorkingDate: "01/01/2020" };
    return fn === "getListOverDraft" ? list : ask(fn, ...more);
  };
  await tap("Trả thấu chi");
  await see("Tổng số (đ) -5,000,000");
  await tap("Số tài khoản vay OD1");
  await type("#detailOverDraft_tranfer_amountToPay", "5000000");
  await tap("Tiếp tục");
  await see("xử lý cuối ngày");
  await tap("Hủy");
  // Declining the dialog must leave no order behind, and the customer can still try again.
  expect(requestsTo("initTransferOverdraftAccount")).toEqual([]);
  await tap("Tiếp tục");
  await see("xử lý cuối ngày");
  await tap("Tiếp tục");
  // Polls because the request may go out a moment after the tap. A length of one also rules out a
  // second order.
  await expect.poll(() => requestsTo("initTransferOverdraftAccount")).toHaveLength(1);
});

test("amounts with parts of a đồng don't prevent a drawing or a repayment", async () => {
  const { bank, tap, type, see, closeDialog, confirmWithCode, back } = await usePhone({ signedIn: true });
  const { ask } = bank;
  // As the reviver of `JSON.parse` this reaches the named fields at any depth: 35000000 becomes
  // "35000000.40".
  const parts = (name: string, value: unknown) =>
    ["ovdAvailable", "ovdUtilisation", "totalPrinAmount"].includes(name) ? `${value}.40` : value;
  bank.ask = async (...question) => JSON.parse(JSON.stringify(await ask(...question), parts));
  // Drawing comes first for a reason: it brings 35,000,000 into the wallet, from which the same
  // amount is then repaid.
  for (const [service, field] of [
    ["Rút thấu chi", "#detailOverDraft_withdraw_amountToPay"],
    ["Trả thấu chi", "#detailOverDraft_tranfer_amountToPay"],
  ] as const) {
    await tap(service);
    await tap("Số tài khoản vay 0600OD0088");
    await type(field, "35000000");
    await tap("Tiếp tục");
    await confirmWithCode();
    await see("thành công");
    await back();
  }
  // A loan's principal with a fraction must still be compared with the balance, which ends in the
  // message about too little money.
  await tap("Tất toán vay");
  await tap("Số hợp đồng LD2609500123");
  await tap("Tiếp tục");
  await closeDialog("không đủ tiền");
});

test.each([
  ["Rút thấu chi", "Số tài khoản vay 0600OD0088", "#detailOverDraft_withdraw_amountToPay", "Tiếp tục"],
  ["Trả thấu chi", "Số tài khoản vay 0600OD0088", "#detailOverDraft_tranfer_amountToPay", "Tiếp tục"],
  ["Trả thấu chi hóa đơn", "Số tài khoản thấu chi 0600EV0031", "#chitietThauChiDienNuocPay_amountToPay", "Trả nợ"],
])("%s: an amount that can't be read stops the order and doesn't count as 0", async (service, overdraft, field, button) => {
  const { bank, tap, type, closeDialog } = await usePhone({ signedIn: true, allServices: true });
  const { ask } = bank;
  // Replaces the amounts with text that isn't a number, wherever they stand in an answer.
  const unknown = (name: string, value: unknown) =>
    ["ovdAvailable", "ovdUtilisation", "usedAmountOvd"].includes(name) ? "?" : value;
  bank.ask = async (...question) => JSON.parse(JSON.stringify(await ask(...question), unknown));
  await tap(service);
  await tap(overdraft);
  await type(field, "1000");
  await tap(button);
  // The dialog has to report a problem. Had "?" counted as 0, the 1000 typed would look like too
  // large an amount instead.
  await closeDialog("gặp sự cố");
});

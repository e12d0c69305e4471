import { test } from "vitest";
import { usePhone } from "../../../phone/person.ts";

test("the list from the core banking system shows loans from a branch first, and overdrafts with their own amounts", async () => {
  const { bank, tap, see, notSee, closeDialog, back } = await usePhone({ signedIn: true });
  await tap("Thông tin vay");
  await see("Khoản vay tại quầy Số tài khoản vay 0600LD300077");
  await see("Khoản vay online Số tài khoản vay 0600LD500123");
  await tap("Số tài khoản vay 0600LD300077");
  await see("Khế ước nhận nợ");
  await back();
  await back();

  const { ask } = bank;
  const overdraft = { channel: "PNONLINE", lineCode: "SL000064", accountNo: "OD7", usedAmount: "3000000", odInterest: "9.1" };
  const loans = [
    { ...overdraft, totalOdAmount: "8000000", principalOutAmount: "1" },
    { channel: "PNONLINE", accountNo: "L8", savCoreAccount2: { accountNo: "S8", tdAmount: "7000000" } },
    { ...overdraft, channel: "TELLER", accountNo: "OD9", totalOdAmount: "9000000" },
    { channel: "OTHER", accountNo: "X" },
  ];
  let cifExist: unknown = true;
  bank.ask = async (fn, ...more) => {
    if (fn === "cqLoanQueryInfo") return { resultCode: "0", object: loans, totalAmount: "3000000" };
    const answer = await ask(fn, ...more);
    return fn === "savCheckCIFExistence" ? { ...(answer as object), cifExist, resultDesc: "Chưa có hồ sơ" } : answer;
  };
  await tap("Thông tin vay");
  await see("Dư nợ hiện tại (đ) 3,000,000 Lãi suất vay (%/năm) 9.1");
  await notSee("Số tài khoản vay X");
  await tap("Số tài khoản vay OD7");
  await see("Số tiền được vay (đ) 8,000,000");
  await notSee("Tiền gửi tiết kiệm cầm cố");
  await back();
  await tap("Số tài khoản vay L8");
  await see("Tổng số dư tiền gửi tiết kiệm (đ) 7,000,000 Thông tin khoản vay");
  await back();
  await tap("Số tài khoản vay OD9");
  await see("Số tiền được vay (đ) 9,000,000 Lãi suất vay (%/năm) 9.1");
  await back();
  await back();
  loans.splice(0, 3);
  await tap("Thông tin vay");
  await see("Tổng dư nợ (đ) 3,000,000");
  await notSee("Không có dữ liệu");
  await back();
  cifExist = "true";
  await tap("Thông tin vay");
  await closeDialog("Chưa có hồ sơ");
  await see("Số dư ví");
});

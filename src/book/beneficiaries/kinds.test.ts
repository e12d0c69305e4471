import { expect, test } from "vitest";
import { kindOf, nameOfBank, shortName } from "./kinds.ts";

test("kinds of transfer and banks go by short names, under each of their codes", () => {
  const name = (productName: string) => shortName({ productCode: "", productName });
  expect(name("Chuyển tiền đến TK Ngân hàng khác")).toBe("TK NH khác");
  expect(name("Chuyển tiền sang Ngân hàng Hải Vân")).toBe("NH Hải Vân");
  const bank = (benefitBankName: string) => nameOfBank({ benefitBankName }).trim();
  expect(["Ngân hàng Sông Lam (SLB)", "Ngân hàng Sông Lam (SLB) - CN Hà Nội", "Hải Vân", "Hải Vân ("].map(bank)).toEqual([
    "SLB - Ngân hàng Sông Lam",
    "SLB - CN Hà Nội - Ngân hàng Sông Lam",
    "Hải Vân",
    "Hải Vân (",
  ]);
  const banks = ["CT_CB", "CT_OTHER_B_BY_ACC_CC", "CT_OTHER_B_BYCARD", "CT_OTHER", "constructor", ""].map(
    (productCode) => kindOf({ productCode })?.bank ?? Boolean(kindOf({ productCode })),
  );
  expect(banks).toEqual([true, "picked", "found", false, false, false]);
});

import { expect, test } from "vitest";
import { bankLabel, beneficiaryKindOf, shortProductName } from "./kinds.ts";

test("kinds of transfer and banks have short names, and a kind is found by each of its codes", () => {
  const name = (productName: string) => shortProductName({ productCode: "", productName });
  expect(name("Chuyển tiền đến TK Ngân hàng khác")).toBe("TK NH khác");
  expect(name("Chuyển tiền sang Ngân hàng Hải Vân")).toBe("NH Hải Vân");
  const bank = (benefitBankName: string) => bankLabel({ benefitBankName }).trim();
  expect(["Ngân hàng Sông Lam (SLB)", "Ngân hàng Sông Lam (SLB) - CN Hà Nội", "Hải Vân", "Hải Vân ("].map(bank)).toEqual([
    "SLB - Ngân hàng Sông Lam",
    "SLB - CN Hà Nội - Ngân hàng Sông Lam",
    "Hải Vân",
    "Hải Vân (",
  ]);
  const banks = ["CT_CB", "CT_OTHER_B_BY_ACC_CC", "CT_OTHER_B_BYCARD", "CT_OTHER", "constructor", ""].map(
    (productCode) => beneficiaryKindOf({ productCode })?.bank ?? Boolean(beneficiaryKindOf({ productCode })),
  );
  expect(banks).toEqual([true, "picked", "found", false, false, false]);
});

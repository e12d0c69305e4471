import { expect, test } from "vitest";
import { kindOf, nameOfBank, shortName } from "./beneficiaryKinds.ts";
import { whyNone } from "./creditCards.ts";
import type { Card } from "./functions.ts";

test("whoever has no card to repay hears why, in whatever order the bank lists them", () => {
  const why = (...statuses: string[]) => whyNone(statuses.map((cardStatus) => ({ cardStatus }) as Card));
  expect(why()).toBe("auto_payment.creditQVB");
  expect(why("CSTS12")).toBe("auto_payment.notActiveCredit");
  expect(why("CARD_CLOSE", "CARD_CLOSE")).toBe("auto_payment.closeCredit");
  expect(why("CARD_CLOSE", "CSTS12")).toBe("auto_payment.checkInfoCard");
  expect(why("CSTS12", "CARD_CLOSE", "CARD_CLOSE")).toBe("auto_payment.checkInfoCard");
});

test("kinds of transfer and banks go by short names, under each of their codes", () => {
  const name = (productName: string) => shortName({ productCode: "", productName });
  expect(name("Chuyển tiền đến TK Ngân hàng khác")).toBe("TK NH khác");
  expect(name("Chuyển tiền sang Ngân hàng Hải Vân")).toBe("NH Hải Vân");
  expect(["Ngân hàng Sông Lam (SLB)", "Hải Vân", "Hải Vân ()"].map(nameOfBank)).toEqual([
    "SLB - Ngân hàng Sông Lam",
    "Hải Vân",
    "Hải Vân ()",
  ]);
  const banks = ["CT_CB", "CT_OTHER_B_BY_ACC_CC", "CT_OTHER_B_BYCARD", "CT_OTHER", "constructor", ""].map(
    (productCode) => kindOf({ productCode })?.bank ?? Boolean(kindOf({ productCode })),
  );
  expect(banks).toEqual([true, "picked", "found", false, false, false]);
});

/*
 * Calls the deposit text functions directly with the bank's codes and compares the results with
 * the Vietnamese texts.
 */
import { expect, test } from "vitest";
import { i18n } from "../texts/texts.ts";
import texts from "../texts/vi/index.ts";
import { depositTermFact, followText, isMaturityAmountHidden, maturityText } from "./depositTexts.ts";

test("the products whose payout at maturity isn't shown are recognised by their codes", () => {
  const secret = ["vm1269", "VM87", "VY0022", "NY24", "NM1287"];
  // "AVM69" has a matching end but doesn't start with V or N, and values that aren't strings count
  // as an empty code.
  const open = ["VM0388", "VM01CK", "VY25", "AVM69", "VM", "", undefined, [], {}];
  expect([...secret, ...open].filter(isMaturityAmountHidden)).toEqual(secret);
});

test("the bank's codes for deposits have their texts, and an unknown code has none", () => {
  i18n.i18nData = texts;
  const term = (accountClass: string | undefined, period: string) => {
    const [label, value] = depositTermFact({ accountClass, period });
    return `${label} ${value}`;
  };
  // With "W" in the product code, "14" days become "02" weeks, but "28" isn't in the table and
  // stays as it is.
  expect([term("VM02WCK", "14"), term("VM02WCK", "28"), term("VM07CK", "07"), term(undefined, "07")]).toEqual([
    ...["Kỳ hạn (tuần) 02", "Kỳ hạn (tuần) 28", "Kỳ hạn (tháng) 07", "Kỳ hạn (tháng) 07"],
  ]);
  // "N" decides alone, so the "P" beside it has no effect.
  expect(maturityText({ autoRollOver: "N", rolloverType: "P" })).toMatch(/^Tự động đóng/);
  expect([maturityText({ autoRollOver: "Y", rolloverType: "" }), maturityText({})]).toEqual(["", ""]);
  expect(followText("ON", true)).toMatch(/^Theo dõi Online, nhận xác nhận qua Email và Nhận xác nhận/);
});

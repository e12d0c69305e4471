import { expect, test } from "vitest";
import { setMoneySign } from "../platform/widgets/money.ts";
import * as checks from "./checks.ts";

const CASES: [check: (text: string) => boolean, yes: string[], no: string[]][] = [
  [checks.hasPhoneLength, ["+84 912 345 678", "0912345678"], ["", "091234567", "0912-345-678", "0912345678901"]],
  [
    checks.hasMobilePrefix,
    ["84 912 345 678", "0861", "0162345678", "0321", "0521", "0551", "0871"],
    ["", "0211234567", "0111234567", "912345678"],
  ],
  [
    checks.isMobileNumber,
    ["0912345678", "0812345678", "0712345678", "0512345678", "0312345678", "84912345678", "+84712345678", "841234567890"],
    ["091234567", "840234567890", "+0912345678", "0212345678", "84212345678"],
  ],
  [checks.isEmail, ["a.b-c@d.e-f.com", "A_1@b.co.vn"], ["", "a@b", "a@b.c", ".a@b.com", "a b@c.com", "a@b.com<script>"]],
  [checks.hasSpecialCharacter, ["PE#1", "mã", "a\n", "a&b"], ["PE01/2_3.4-5 6", ""]],
];

test.each(CASES)("%o is true only for the right texts", (check, yes, no) => {
  expect(yes.filter((text) => !check(text))).toEqual([]);
  expect(no.filter(check)).toEqual([]);
});

test("isNumber accepts the empty text, null and booleans too", () => {
  expect(["", " ", null, true, "12", undefined, {}, "12a"].map(checks.isNumber)).toEqual([
    true,
    true,
    true,
    true,
    true,
    false,
    false,
    false,
  ]);
});

test("a phone number is written with digits only and a leading 0", () => {
  expect(["+84 912-345-678", "0912345678", "", undefined].map(checks.formatPhoneNumber)).toEqual([
    "0912345678",
    "0912345678",
    "",
    undefined,
  ]);
});

test("a text is forbidden if it contains a text of the list or is part of one", () => {
  const caught = (text: string, list?: string[]) => checks.hasForbiddenText(text, list);
  expect([caught("a script b", ["script", "select"]), caught("crip", ["script"]), caught("safe", ["script"])]).toEqual([
    true,
    true,
    false,
  ]);
  expect([caught("script", []), caught("script")]).toEqual([false, false]);
});

test("a label has the current currency sign", () => {
  setMoneySign("d");
  expect([checks.addCurrency("Amount"), checks.addCurrency("")]).toEqual(["Amount (d)", ""]);
  setMoneySign("đ");
});

import { beforeEach, expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { makeAmountInput } from "./amountInput.ts";

let field: HTMLInputElement;
beforeEach(() => {
  document.body.innerHTML = "<input maxlength=17><input id=source>";
  field = document.querySelector("input") as HTMLInputElement;
  makeAmountInput(field, 9_999_999_999);
});

/** Returns the text of the field, with "|" for the caret. */
const shown = () => `${field.value.slice(0, field.selectionStart ?? 0)}|${field.value.slice(field.selectionStart ?? 0)}`;

test.each([
  ["thousands are separated while typing", "|", "1234567", "1,234,567|"],
  ["a digit in the middle keeps the caret behind it", "12|,345", "9", "129,|345"],
  ["a leading zero is removed", "|", "007", "7|"],
  ["a zero in front of an amount is removed", "|500", "0", "|500"],
  ["anything but digits is ignored", "1,2|00", "a.,-", "1,2|00"],
  ["the maximum itself can be entered", "9,99|9,999,99", "9", "9,999,|999,999"],
  ["typing an amount above the maximum changes nothing", "9,999,|999,999", "9", "9,999,|999,999"],
  ["backspace behind a comma deletes the digit in front of it", "1,|234", "{Backspace}", "|234"],
  ["delete before a comma deletes the digit behind it", "1|,234", "{Delete}", "1|34"],
  ["backspace behind a digit deletes it", "1,234|,567", "{Backspace}", "123,|567"],
])("%s", async (_, start, keys, end) => {
  field.focus();
  field.value = start.replace("|", "");
  field.setSelectionRange(start.indexOf("|"), start.indexOf("|"));
  await userEvent.keyboard(keys);
  expect(shown()).toBe(end);
});

test.each([
  ["1.200.000 đ", "1200000"],
  ["1,200,000", "1200000"],
  ["Số tiền: 1,200,000.00 VND", "1200000"],
  ["1200000", "1200000"],
  ["1,5 triệu", ""],
  ["500k", ""],
  ["25/12/2026", ""],
  ["99,999,999,999", ""],
])("a pasted %s gives %s", async (text, digits) => {
  const source = document.querySelector("#source") as HTMLInputElement;
  source.value = text;
  source.select();
  await userEvent.copy();
  field.focus();
  await userEvent.paste();
  expect(makeAmountInput(field, 0).get()).toBe(digits);
});

test('an amount set by code can be read, and a typed one raises "change" when the field loses the focus', async () => {
  const amount = makeAmountInput(field, 0);
  for (const [given, digits] of [
    [1500000, "1500000"],
    ["1500000.00", "1500000"],
    ["1,500", "1500"],
    [0, ""],
    [undefined, ""],
  ]) {
    amount.set(given);
    expect(amount.get()).toBe(digits);
  }
  let changes = 0;
  field.addEventListener("change", () => changes++);
  await userEvent.type(field, "12345");
  await userEvent.tab();
  expect(changes).toBe(1);
});

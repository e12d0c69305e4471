import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { startFields } from "./fieldHooks.ts";
import { amountField } from "./fields.ts";

startFields();

test("Enter leaves an amount field, and a field for digits takes only digits", async () => {
  fakeNative();
  document.body.innerHTML = "<input class=autoNumber1><input data-type=digits>";
  const [amount, digits] = document.querySelectorAll("input") as unknown as [HTMLInputElement, HTMLInputElement];
  amountField(amount);
  await userEvent.type(amount, "1234500{Enter}");
  expect([amount.value, document.activeElement]).toEqual(["1,234,500", document.body]);
  await userEvent.type(digits, "09a 1-2");
  expect(digits.value).toBe("0912");
});

test.each([
  ["Tiền_điện - tháng 9!", "Tiềnđiện - tháng 9"],
  ["Nhà T12/2026: 1,5 triệu", "Nhà T12 2026 1 5 triệu"],
  ["NGUYỄN Ỷ", "NGUYỄN Ỷ"],
  ["Tiền điện".normalize("NFD"), "Tiền điện"],
])("a transfer message loses only forbidden characters: %s", async (typed, left) => {
  document.body.innerHTML = "<input data-type=checkspecial>";
  const field = document.querySelector("input") as HTMLInputElement;
  field.value = typed;
  field.focus();
  field.blur();
  expect(field.value).toBe(left);
});

test("an address field removes forbidden characters while the customer types", async () => {
  document.body.innerHTML = "<input data-type=checkspecial data-at-once>";
  const field = document.querySelector("input") as HTMLInputElement;
  await userEvent.type(field, "12A/5, phố Sao{ArrowLeft}{ArrowLeft}{ArrowLeft}/Ánh ");
  expect(field.value).toBe("12A 5 phố Ánh Sao");
  // Some addresses may have a "/"
  field.dataset.allows = "/";
  await userEvent.fill(field, "");
  await userEvent.type(field, "P.302,12/5 Láng");
  expect(field.value).toBe("P 302 12/5 Láng");
});

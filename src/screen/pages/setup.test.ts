import { expect, test } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { startFields } from "../fields/fieldHooks.ts";
import { setUpPage } from "./setup.ts";

startFields();

test("set up twice, a page behaves as if it had been set up once", async () => {
  fakeNative();
  document.body.innerHTML = `<div data-role=page id=p><input id=amount class=autoNumber1></div>`;
  setUpPage("p");
  setUpPage("#p");
  const amount = document.querySelector("#amount") as HTMLInputElement;
  expect([amount.type, amount.maxLength]).toEqual(["tel", 21]);
  await userEvent.type(amount, "1234500{Enter}");
  expect([amount.value, document.activeElement]).toEqual(["1,234,500", document.body]);
});

test.each([
  ["Tiền_điện - tháng 9!", "Tiềnđiện - tháng 9"],
  ["NGUYỄN Ỷ", "NGUYỄN Ỷ"],
  [`${"Tiền điện".normalize("NFD")}?`, "Tiền điện"],
])("a transfer message loses only what it may not hold: %s", async (typed, left) => {
  document.body.innerHTML = "<input data-type=checkspecial>";
  const field = document.querySelector("input") as HTMLInputElement;
  field.value = typed;
  field.focus();
  field.blur();
  expect(field.value).toBe(left);
});

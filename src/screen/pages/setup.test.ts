import { expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { startFields } from "../fields/fieldHooks.ts";
import { setUpPage } from "./setup.ts";
import { startSpareMarks } from "./spareMarks.ts";

startFields();
startSpareMarks();

test("set up twice, a page behaves as if it had been set up once", async () => {
  fakeNative();
  document.body.innerHTML = `<div data-role=page id=p>
    <input id=amount class="autoNumber1 autoRound"><label><input type=checkbox id=box></label>
    <select data-role=flipswitch><option>off</option><option>on</option></select></div>`;
  setUpPage("p");
  setUpPage("#p");
  const amount = document.querySelector("#amount") as HTMLInputElement;
  const changed = vi.fn();
  amount.addEventListener("change", changed);
  expect([amount.type, amount.maxLength]).toEqual(["tel", 21]);
  await userEvent.type(amount, "1234500{Enter}");
  expect([amount.value, document.activeElement]).toEqual(["1,235,000", document.body]);
  expect(changed).toHaveBeenCalled();

  await userEvent.click(document.querySelector("#box") as Element);
  expect(document.querySelectorAll(".checked, .ui-flipswitch")).toHaveLength(2);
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

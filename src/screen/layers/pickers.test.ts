import { beforeEach, expect, test, vi } from "vitest";
import { userEvent } from "vitest/browser";
import { fakeNative } from "../../../phone/fakeNative.ts";
import { fillList, openPicker, toggleList } from "./pickers.ts";

const MONTHS = [
  { label_item: "1 tháng", value: 1 },
  { label_item: "<b>3</b> tháng", value: "3" },
  { label_item: "không giá trị" },
  { label_item: "6 tháng", value: "06" },
];

const el = (id: string) => document.getElementById(id) as HTMLInputElement;
const field = () => [el("field").value, el("field").getAttribute("value")];
const visible = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector)).filter((x) => x.offsetHeight);

beforeEach(() => {
  document.body.innerHTML = `<div data-role="page" class="ui-page-active" id="page"><input readonly id="field">
    <ul class="ui-select-list" id="page_one" hidden></ul><ul class="ui-select-list" id="page_two" hidden></ul>
    <div class="bg-overlay" id="back" style="height: 9px" hidden></div></div>`;
});

test("a picker offers only complete items, as text, and passes on the chosen one whole", async () => {
  const chosen = vi.fn();
  const offer = () => openPicker("field", MONTHS, chosen, "3", "Kỳ hạn");
  offer();
  expect(visible("[role=listbox]")[0]?.ariaLabel).toBe("Kỳ hạn");
  visible("[role=dialog] button")[0]?.click();
  expect(visible(".item-select")).toEqual([]);
  offer();
  expect(visible(".item-select").map((row) => [row.textContent.trim(), row.ariaSelected])).toEqual([
    ["1 tháng", "false"],
    ["<b>3</b> tháng", "true"],
    ["6 tháng", "false"],
  ]);
  await userEvent.keyboard("{ArrowDown}{Enter}");
  expect(chosen).toHaveBeenCalledExactlyOnceWith(MONTHS[3]);
  expect(field()).toEqual(["6 tháng", "06"]);
  expect(visible(".item-select")).toEqual([]);
});

test.each([[[]], [[{ label_item: "", value: "" }]]])("a picker that has no complete item only tells the customer: %j", (none) => {
  const native = fakeNative();
  openPicker("field", none, vi.fn());
  expect(native.lastArgs("show")?.[1]).toContain("chưa có lựa chọn");
  expect(visible(".bg-overlay")).toEqual([]);
});

test("a choice may open another picker for the same field", () => {
  const second = vi.fn();
  openPicker("field", MONTHS, () => openPicker("field", [{ label_item: "Thứ 2", value: "MON" }], second));
  visible(".item-select")[0]?.click();
  visible(".item-select")[0]?.click();
  expect(second).toHaveBeenCalledOnce();
});

test("a field's list opens and closes with each call; the field shows what is chosen", () => {
  const chosen = vi.fn();
  const states = [1, 2, 3].map(() => {
    toggleList("field", "page_one", MONTHS, chosen);
    return visible("a").length;
  });
  expect(states).toEqual([4, 0, 4]);
  visible("a")[0]?.click();
  expect(chosen).toHaveBeenCalledExactlyOnceWith(MONTHS[0]);
  expect(field()).toEqual(["1 tháng", "1"]);
});

test("each of two open lists passes on its own items", () => {
  const [one, two] = [vi.fn(), vi.fn()];
  for (const id of ["page_one", "page_two"]) el(id).hidden = false;
  fillList("page_one", [{ value_item: "5%" }, { label_item: "A" }], one);
  fillList("page_two", [{ label_item: "B" }, { label_item: "C" }], two);
  el("page_one").querySelectorAll("a")[1]?.click();
  expect(one).toHaveBeenCalledExactlyOnceWith({ label_item: "A" });
  expect(two).not.toHaveBeenCalled();
});

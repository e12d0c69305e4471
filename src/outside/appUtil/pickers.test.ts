import { beforeEach, expect, test, vi } from "vitest";
import { selectRadio, showListSelected, toggleBgOverlay } from "./pickers.ts";

const el = (id: string) => document.getElementById(id) as HTMLInputElement;
const visible = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector)).filter((x) => x.offsetHeight);

beforeEach(() => {
  document.body.innerHTML = `<div data-role="page" class="ui-page-active" id="page"><input readonly id="field">
    <ul class="ui-select-list" id="page_one" hidden></ul><div class="bg-overlay" id="back" style="height: 9px" hidden></div></div>`;
});

test("without a callback, a field shows its default item and its list stays closed", () => {
  const items = [
    { label_item: "1 tháng", value: 1 },
    { label_item: "<b>3</b> tháng", value: "3" },
  ];
  for (const [preselect, shown] of [
    ["3", "<b>3</b> tháng"],
    ["", "1 tháng"],
  ]) {
    showListSelected("field", "page_one", items, undefined, preselect);
    expect([el("field").value, visible("a").length]).toEqual([shown, 0]);
  }
});

test("toggleBgOverlay opens a page's list over the page's backdrop", () => {
  el("page_one").innerHTML = '<li class="ui-select-option"><a value="ACC">Tài khoản</a></li>';
  const picked = vi.fn();
  const open = () => toggleBgOverlay("page_one", "show", picked);
  const isOpen = () => [visible("#page_one").length, visible("#back").length];
  open();
  expect(isOpen()).toEqual([1, 1]);
  open();
  expect(isOpen()).toEqual([0, 0]);
  open();
  el("back").click();
  expect(isOpen()).toEqual([0, 0]);
  open();
  visible("a")[0]?.click();
  expect(picked).toHaveBeenCalledExactlyOnceWith({ value: "ACC", text: "Tài khoản" });
  expect(isOpen()).toEqual([0, 0]);
});

const MONTHS = [
  { label_item: "1 tháng", value: 1 },
  { label_item: "3 tháng", value: "3" },
  { label_item: "không giá trị" },
  { label_item: "6 tháng", value: "06" },
];

test.each([
  ["nothing to preselect", MONTHS, undefined, ["1 tháng", "1"]],
  ["a number for a text", MONTHS, 6, ["6 tháng", "06"]],
  ["a value that isn't there", MONTHS, "12", ["", ""]],
  ["a first item without value", [{ label_item: "Chọn" }, ...MONTHS], "", ["Chọn", ""]],
  [
    "an item marked as default",
    [...MONTHS, { label_item: "12 tháng", value: 12, icheck_default: true }],
    "3",
    ["12 tháng", "12"],
  ],
])("selectRadio writes its default, given %s", (_, items, preselect, written) => {
  selectRadio("field", items, undefined, preselect);
  expect([el("field").value, el("field").getAttribute("value")]).toEqual(written);
  expect(visible(".item-select")).toEqual([]);
});

test("selectRadio marks the item that it would write, and stores the value of the chosen one", () => {
  const chosen = vi.fn();
  selectRadio("field", MONTHS, chosen, "3", true);
  expect(el("field").value).toBe("");
  expect(visible(".item-select").map((row) => row.ariaSelected)).toEqual(["false", "true", "false"]);
  visible(".item-select")[2]?.click();
  expect(chosen).toHaveBeenCalledExactlyOnceWith(MONTHS[3]);
  expect([el("field").value, el("field").dataset.icheck]).toEqual(["6 tháng", "06"]);
});

import { beforeEach, expect, test, vi } from "vitest";
import { showListSelected, toggleBgOverlay } from "./pickers.ts";

const el = (id: string) => document.getElementById(id) as HTMLInputElement;
const visible = (selector: string) => Array.from(document.querySelectorAll<HTMLElement>(selector)).filter((x) => x.offsetHeight);

beforeEach(() => {
  document.body.innerHTML = `<div data-role="page" class="ui-page-active" id="page"><input readonly id="field">
    <ul class="ui-select-list" id="page_one" hidden></ul><div class="bg-overlay" id="back" style="height: 9px" hidden></div></div>`;
});

test("without a callback a field shows its default, and its list stays closed", () => {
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

test("toggleBgOverlay opens a list of the page over its backdrop", () => {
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

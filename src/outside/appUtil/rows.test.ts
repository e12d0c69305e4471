import { expect, test } from "vitest";
import { alignRows } from "../alignRows.ts";
import { createElSpan, createList } from "./rows.ts";

test("the rows of a list have separators between them", () => {
  const rows = [{ label: "a", value: 1, labelClass: "x" }, { value: 2 }, { label: "c" }];
  const option = { separateLine: "<hr>", float: "left|right" };
  const line = (label: string, value: number) =>
    `<p><span class="float-left">${label}</span> <span class="float-right">${value}</span></p>`;
  expect(createList(rows, option).html).toBe(`${line("a", 1)}<hr>${line("", 2)}<hr>`);
  expect(createList(rows.slice(0, 2), option).html).toBe(`${line("a", 1)}<hr>${line("", 2)}`);
});

test("a biller's rows become paragraphs: its title, and rows with both label and value", () => {
  const rows = createElSpan([
    { type: "TA", label: "Khách", style: "title" },
    { label: "Tên", value: "<i>Hà</i>" },
    { label: "x" },
  ]);
  expect(rows.html).toBe(
    '<p class="title">Khách</p><p><span class="float-left ">Tên</span><span class="float-right ">&lt;i&gt;Hà&lt;/i&gt;</span></p>',
  );
});

test("label and value are on one line only if they fit", () => {
  const rows = `<p><span>Tên</span><span>Hà</span></p><p><span>Địa chỉ</span><span>${"phố ".repeat(9)}</span></p>`;
  const classesOf = (percent?: number) => {
    document.body.innerHTML = `<style>p {width: 150px} span {white-space: nowrap}</style><div id="rows">${rows}</div>`;
    alignRows("#rows", percent);
    return Array.from(document.querySelectorAll("#rows span"), (cell) => cell.className);
  };
  const beside = ["float-left align-left", "float-right align-right"];
  expect(classesOf(35)).toEqual([...beside, "float-left align-left width35", "float-right align-right width65"]);
  const under = "float-none block width100 align-left";
  expect(classesOf()).toEqual([...beside, under, under]);
});

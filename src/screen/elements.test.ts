import { expect, test } from "vitest";
import { find } from "./elements.ts";

test("an element is found by its id or a selector; any other text finds nothing", () => {
  document.body.innerHTML = '<p id="fee"></p><p id="05" class="fee"></p>';
  const found = (name: string) => find(name).map(({ id }) => id);
  expect(["fee", "#fee", "05", "#05", ".fee", "p, .fee"].map(found)).toEqual([
    ["fee"],
    ["fee"],
    ["05"],
    ["05"],
    ["05"],
    ["fee", "05"],
  ]);
  expect(["", "#", "#Trang chủ?", "'); alert(1)", '#fee"><b>', "a[b"].map(found)).toEqual([[], [], [], [], [], []]);
});

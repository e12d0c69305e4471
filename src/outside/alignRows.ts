import { log } from "../core/log.ts";
import { find, type SelectorOrElement } from "../screen/elements.ts";

/**
 * Puts each paragraph's label and value side by side. If they don't fit, the label gets `percent` of the width: 35, 50 or 65. Without
 * `percent`, the value then stands below the label.
 */
export function alignRows(parent: SelectorOrElement, percent?: number): void {
  if (!parent) log("AlignTool.autoAlignment: Giá trị parentId không xác định");
  const rows = find(parent).flatMap((el) => find(el.children).filter((child) => child.matches("p")));
  for (const row of rows) {
    const [label] = find(row.querySelectorAll(":scope > span:first-child"));
    const [value] = find(row.querySelectorAll(":scope > span:last-child"));
    if (!label || !value) continue;
    const isTooLong = row.offsetWidth < label.offsetWidth + value.offsetWidth;
    if (isTooLong && !percent) {
      for (const cell of [label, value]) cell.classList.add("float-none", "block", "width100", "align-left");
      value.classList.remove("float-right", "align-right");
      continue;
    }
    label.classList.add("float-left", "align-left");
    value.classList.add("float-right", "align-right");
    if (!isTooLong || !percent) continue;
    label.classList.add(`width${percent}`);
    value.classList.add(`width${100 - percent}`);
  }
}

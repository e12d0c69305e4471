import { isSafe, joinHtml, type SafeHtml, safe, toSafeHtml } from "../../core/markup.ts";
import { isEmptyText } from "../../core/values.ts";
import { amountFieldHtml, isRowComplete, type Row } from "../../screen/tableRows.ts";

interface ListRow {
  label?: Row["label"];
  value?: Row["value"];
  labelClass?: string;
  valueClass?: string;
}

/** Returns a paragraph for each row with a value, and separators between them. `float` aligns labels and values: "left|right". */
export function createList(rows: ListRow[], option: { separateLine?: string | SafeHtml; float?: string } = {}): SafeHtml {
  const { separateLine = "", float } = option;
  const separator = isSafe(separateLine) ? separateLine : toSafeHtml(separateLine);
  const [left, right] = float?.split("|").map((side) => `float-${side}`) ?? [];
  const lines = rows.map(({ label, value, labelClass, valueClass }, i) => {
    if (isEmptyText(value)) return safe``;
    return safe`<p><span class="${left ?? labelClass}">${label}</span> <span class="${right ?? valueClass}">${value}</span></p>${
      i < rows.length - 1 && separator
    }`;
  });
  return joinHtml(...lines);
}

/** Returns a paragraph for each complete row of a biller. */
export const createElSpan = (rows: Row[]): SafeHtml => joinHtml(...rows.filter(isRowComplete).map(paragraph));

function paragraph({ type, label, value, style }: Row): SafeHtml {
  if (type === "TA") return safe`<p class="${style}">${label}</p>`;
  if (type === "IA") return safe`<p class="no-border">${amountFieldHtml(value, label)}</p>`;
  return safe`<p><span class="float-left ${style}">${label}</span><span class="float-right ${style}">${value}</span></p>`;
}

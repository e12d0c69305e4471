import { isSafe, join, type Safe, safe, toSafeHtml } from "../../core/markup.ts";
import { isEmptyStr } from "../../core/values.ts";
import { amountEntry, isComplete, type Row } from "../../screen/tableRows.ts";

interface ListRow {
  label?: Row["label"];
  value?: Row["value"];
  labelClass?: string;
  valueClass?: string;
}

/** Returns a paragraph for each row that has a value, and separators between them. `float` aligns label and value, such as "left|right". */
export function createList(rows: ListRow[], option: { separateLine?: string | Safe; float?: string } = {}): Safe {
  const { separateLine = "", float } = option;
  const separator = isSafe(separateLine) ? separateLine : toSafeHtml(separateLine);
  const [left, right] = float?.split("|").map((side) => `float-${side}`) ?? [];
  const lines = rows.map(({ label, value, labelClass, valueClass }, i) => {
    if (isEmptyStr(value)) return safe``;
    return safe`<p><span class="${left ?? labelClass}">${label}</span> <span class="${right ?? valueClass}">${value}</span></p>${
      i < rows.length - 1 && separator
    }`;
  });
  return join(...lines);
}

/** Returns a paragraph for each complete row of a biller. */
export const createElSpan = (rows: Row[]): Safe => join(...rows.filter(isComplete).map(paragraph));

function paragraph({ type, label, value, style }: Row): Safe {
  if (type === "TA") return safe`<p class="${style}">${label}</p>`;
  if (type === "IA") return safe`<p class="no-border">${amountEntry(value, label)}</p>`;
  return safe`<p><span class="float-left ${style}">${label}</span><span class="float-right ${style}">${value}</span></p>`;
}

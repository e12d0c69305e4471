import { getTimeNow } from "../core/dates.ts";
import { safe } from "../core/markup.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { writeReceipt } from "../screen/receipt.ts";
import { amountOver, type Row, renderRows } from "../screen/rows.ts";
import { getText } from "../texts/texts.ts";

/** What a page is about: one amount stands large above the rest. */
export interface Summary {
  sum: Pick<Row, "label" | "value"> & { note?: string };
  /** Over the rows of a receipt. */
  heading?: string;
  rows: Row[];
}

/** Fills a page that asks for the customer's word, or one that tells what has been done. */
export function fillSummary(page: string, { sum, rows }: Summary): void {
  const { label, value, note } = sum;
  setValueElement(`#${page}_sum`, amountOver(label, value, note));
  setValueElement(`#${page}_rows`, renderRows(rows, "facts"));
}

export function fillReceipt(page: string, title: string, { sum, heading, rows }: Summary): void {
  writeReceipt(page, {
    title,
    time: getText("b.time") + getTimeNow().datetimeshow,
    sum: { label: String(sum.label), amount: String(sum.value), note: sum.note },
    sections: [safe`${heading && safe`<h2 class="over">${heading}</h2>`}<dl class="card info">${renderRows(rows, "facts")}</dl>`],
  });
}

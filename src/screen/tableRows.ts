import { bankTextToHtml, joinHtml, type SafeHtml, safe, toPlainText } from "../core/markup.ts";
import { isEmptyText } from "../core/values.ts";

type Content = string | number | SafeHtml | null;

/** A table row as a biller describes it. Its texts may have bold parts and line breaks. What customers have typed must be escaped. */
export interface Row {
  label?: Content;
  /** In an amount field ("IA") the field's id. */
  value?: Content;
  /** "TA" is a title row, "IA" an amount field. Any other type shows label and value. */
  type?: string | null;
  style?: string | null;
  /** The placeholder of an amount field. */
  desc?: string | null;
}

/** Returns the HTML of rows for an existing table. Leaves out rows without a label or value, but a title row needs only one of them. */
export const makeTableRows = (rows: Row[]): SafeHtml =>
  joinHtml(...rows.map((row, i) => (isRowComplete(row) ? tableRow(withMarkup(row), i) : safe``)));

/** Returns the HTML of a table. Leaves out rows without a value, except titles. A row's `style` may name two classes: "label|value". */
export function makeTable(rows: Row[]): SafeHtml {
  const written = rows.filter(({ type, label, value }) => !isEmptyText(value) || (type === "TA" && !isEmptyText(label)));
  const lines = written.map(withMarkup).map(({ type, label, value, style }) => {
    if (type === "TA") return safe`<tr><td colspan="2" class="${style}">${label}</td></tr>`;
    const [labelClass, valueClass] = (style ?? "").split("|");
    return safe`<tr><td class="${labelClass}">${label}</td><td class="${valueClass}">${value}</td></tr>`;
  });
  return safe`<table class="width100 table-info-style"><tbody>${lines}</tbody></table>`;
}

/** True when a row has both label and value. A title row needs only one of them. */
export const isRowComplete = ({ type, label, value }: Row): boolean =>
  type === "TA" ? !isEmptyText(label) || !isEmptyText(value) : !isEmptyText(label) && !isEmptyText(value);

const withMarkup = (row: Row): Row => ({ ...row, label: bankTextToHtml(row.label), value: bankTextToHtml(row.value) });

/** A gap between two groups of rows in a table. */
export const separatorRow: SafeHtml = safe`<tr><td colspan="2" class="no-border"><div class="full-screen-block"></div></td></tr>`;

function tableRow({ type, label, value, style, desc }: Row, i: number): SafeHtml {
  if (type === "TA") {
    return safe`${i > 0 && separatorRow}<tr><td colspan="2" class="${style}">${label}</td></tr>`;
  }
  if (type === "IA") {
    const title = safe`<label for="${value}" class="${style}">${label}</label>`;
    return safe`<tr><td colspan="2" class="no-border">${title}${amountFieldHtml(value, desc)}</td></tr>`;
  }
  return safe`<tr><td class="${style}">${label}</td><td class="${style}">${value}</td></tr>`;
}

/** Returns the HTML of an amount field. If you add it to a page that was shown before, call `amountField` for it. */
export const amountFieldHtml = (id: unknown, placeholder: unknown): SafeHtml =>
  safe`<input data-role="none" class="autoNumber1 money-input width100" type="tel" id="${id}" placeholder="${toPlainText(String(placeholder ?? ""))}">`;

import { join, type Safe, safe } from "../core/markup.ts";
import { isEmptyStr } from "../core/values.ts";

/** `false` leaves the row out: `value: isMonthly && plainMoney(paid)`. */
type Content = string | number | Safe | null | false;

/** A row of a detail or confirmation block. Texts are written as text; what carries formatting comes as `Safe`. */
export interface Row {
  label?: Content;
  /** Of an amount entry ("IA") the id of its field. */
  value?: Content;
  /** "TA" is a title row, "IA" an amount entry; anything else shows label and value. Comes from the biller's bill attributes. */
  type?: string | null;
  style?: string | null;
  /** Placeholder of an amount entry. */
  desc?: string | null;
}

/**
 * The rows of a table, to be written into one; the same as paragraphs; or as facts, for the `dl` of a page's details ("info" and
 * "facts" in the style sheets), where the style "full" takes the whole width. A row that lacks its label or value is left out.
 */
export function renderRows(rows: Row[], shape: keyof typeof SHAPES = "table"): Safe {
  return join(...rows.map((row, i) => (isComplete(row) ? SHAPES[shape](row, i) : safe``)));
}

/** A whole table. The style may hold two class lists, "label|value". A value may stand without its label. */
export function createTableInfo(rows: Row[]): Safe {
  const written = rows.filter(({ type, label, value }) => !isEmptyStr(value) || (type === "TA" && !isEmptyStr(label)));
  const lines = written.map(({ type, label, value, style }) => {
    if (type === "TA") return safe`<tr><td colspan="2" class="${style}">${label}</td></tr>`;
    const [labelClass, valueClass] = (style ?? "").split("|");
    return safe`<tr><td class="${labelClass}">${label}</td><td class="${valueClass}">${value}</td></tr>`;
  });
  return safe`<table class="width100 table-info-style"><tbody>${lines}</tbody></table>`;
}

/** The amount that a page is about: large, above its rows, with what else must be known of it. */
export const amountOver = (label: Content | undefined, amount: Content | undefined, note?: string): Safe =>
  safe`<p class="hint">${label}</p><p class="sum">${amount}</p>${note && safe`<p class="note warn">${note}</p>`}`;

const isThere = (content: unknown): boolean => content !== false && !isEmptyStr(content);

const isComplete = ({ type, label, value }: Row): boolean =>
  type === "TA" ? isThere(label) || isThere(value) : isThere(label) && isThere(value);

/** Parts two groups of rows, so that one table looks like two cards. */
export const separatorRow: Safe = safe`<tr><td colspan="2" class="no-border"><div class="full-screen-block"></div></td></tr>`;

function tableRow({ type, label, value, style, desc }: Row, i: number): Safe {
  if (type === "TA") {
    return safe`${i > 0 && separatorRow}<tr><td colspan="2" class="${style}">${label}</td></tr>`;
  }
  if (type === "IA") {
    const title = safe`<label for="${value}" class="${style}">${label}</label>`;
    return safe`<tr><td colspan="2" class="no-border">${title}${amountEntry(value, desc)}</td></tr>`;
  }
  return safe`<tr><td class="${style}">${label}</td><td class="${style}">${value}</td></tr>`;
}

function paragraph({ type, label, value, style }: Row): Safe {
  if (type === "TA") return safe`<p class="${style}">${label}</p>`;
  if (type === "IA") return safe`<p class="no-border">${amountEntry(value, label)}</p>`;
  return safe`<p><span class="float-left ${style}">${label}</span><span class="float-right ${style}">${value}</span></p>`;
}

const fact = ({ label, value, style }: Row): Safe => safe`<div class="${style}"><dt>${label}</dt><dd>${value}</dd></div>`;

const SHAPES = { table: tableRow, paragraphs: paragraph, facts: fact };

/** The page set-up turns it into an amount field, which is read by its id. */
const amountEntry = (id: unknown, placeholder: unknown): Safe =>
  safe`<input data-role="none" class="autoNumber1 money-input width100" type="tel" id="${id}" placeholder="${placeholder}">`;

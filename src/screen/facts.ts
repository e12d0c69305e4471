import { bankTextToHtml, join, type Safe, safe } from "../core/markup.ts";
import { isEmptyStr } from "../core/values.ts";
import { formatAmount } from "../platform/widgets/money.ts";

type Text = string | number | Safe | null | false | undefined;

/** A label with its value, for a page that shows facts. Left out if either is empty or false: `[label, isMonthly && money(paid)]`. */
export type Fact = [label: Text, value: Text, width?: "full"];

/** The amount that a page is about, with its label and a warning. */
export interface Sum {
  label: string;
  amount: string;
  note?: string;
}

/** Returns the rows of a list of facts, for a `dl` with the class "info" or "facts". Leaves out facts without a label or a value. */
export const factRows = (facts: Fact[]): Safe =>
  join(
    ...facts
      .filter(([label, value]) => hasText(label) && hasText(value))
      .map(([label, value, width]) => safe`<div class="${width}"><dt>${bankTextToHtml(label)}</dt><dd>${value}</dd></div>`),
  );

const hasText = (text: Text): boolean => text !== false && !isEmptyStr(text);

/** Writes an amount of the bank's in whole đồng, or "_" if it isn't known. */
export const amountOrBlank = (amount: unknown): string => formatAmount(amount) || "_";

/** Returns a card with facts, under a heading if there is one. */
export const factSection = (heading: string | undefined, facts: Fact[]): Safe =>
  safe`${heading && safe`<h2 class="over">${heading}</h2>`}<dl class="card info">${factRows(facts)}</dl>`;

/** Returns an amount in large type, with its label above and a warning below. */
export const largeSum = ({ label, amount, note }: Sum): Safe =>
  safe`<p class="hint">${label}</p><p class="sum">${amount}</p>${note && safe`<p class="note warn">${note}</p>`}`;

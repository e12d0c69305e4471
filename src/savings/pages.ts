import { type Fact, factRows, factSection, largeSum, type Sum } from "../screen/facts.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { writeReceipt } from "../screen/receipt.ts";

/** What a page about a deposit shows: one large amount, with facts below. */
export interface DepositSummary {
  sum: Sum;
  /** Heading over the facts of a confirmation or a receipt. */
  heading?: string;
  facts: Fact[];
}

/** Writes a deposit's amount in large type, and its facts, into the page with this id, which needs the view's part "savings/facts". */
export function fillDepositPage(page: string, { sum, facts }: DepositSummary): void {
  writeValue(`#${page}_sum`, largeSum(sum));
  writeValue(`#${page}_rows`, factRows(facts));
}

/** Writes an amount in large type, a heading and facts into the page with this id, which needs the view's part "savings/summary". */
export function fillConfirmation(page: string, { sum, heading, facts }: DepositSummary): void {
  writeValue(`#${page}_sum`, largeSum(sum));
  writeValue(`#${page}_rows`, factSection(heading, facts));
}

/** Writes a title, an amount in large type and facts into the page with this id, which needs the view's part "receipt". */
export function fillReceipt(page: string, title: string, { sum, heading, facts }: DepositSummary): void {
  writeReceipt(page, { title, sum, sections: [factSection(heading, facts)] });
}

/** Returns a page's large amount as a fact, to show among the others. */
export const sumFact = ({ label, amount }: Sum): Fact => [label, amount];

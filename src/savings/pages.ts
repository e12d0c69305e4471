import { type Fact, factRows, factSection, largeSum, type Sum } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { writeReceipt } from "../screen/receipt.ts";

/** What a page is about: one amount stands large above the rest. */
export interface Summary {
  sum: Sum;
  /** Over the facts of a confirmation or a receipt. */
  heading?: string;
  facts: Fact[];
}

/** Fills a page that shows a deposit as it stands. */
export function fillDetail(page: string, { sum, facts }: Summary): void {
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_rows`, factRows(facts));
}

/** Fills a page that asks for the customer's word. */
export function fillConfirmation(page: string, { sum, heading, facts }: Summary): void {
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_rows`, factSection(heading, facts));
}

export function fillReceipt(page: string, title: string, { sum, heading, facts }: Summary): void {
  writeReceipt(page, { title, sum, sections: [factSection(heading, facts)] });
}

/** The large amount in its place among the facts. */
export const sumRow = ({ label, amount }: Sum): Fact => [label, amount];

import { type Fact, factRows, factSection, largeSum, type Sum } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { writeReceipt } from "../screen/receipt.ts";

/** What a page about a deposit shows: one large amount, and facts below it. */
export interface Summary {
  sum: Sum;
  /** Heading over the facts of a confirmation or a receipt. */
  heading?: string;
  facts: Fact[];
}

/** Fills a page that shows a deposit with its large amount and its facts. */
export function fillDepositPage(page: string, { sum, facts }: Summary): void {
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_rows`, factRows(facts));
}

/** Fills a confirmation page with its large amount, heading and facts. */
export function fillConfirmation(page: string, { sum, heading, facts }: Summary): void {
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_rows`, factSection(heading, facts));
}

/** Fills a receipt with its title, large amount and facts. */
export function fillReceipt(page: string, title: string, { sum, heading, facts }: Summary): void {
  writeReceipt(page, { title, sum, sections: [factSection(heading, facts)] });
}

/** Returns the large amount as a row among the facts. */
export const sumRow = ({ label, amount }: Sum): Fact => [label, amount];

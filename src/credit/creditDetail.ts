import { join, type Safe, safe } from "../core/markup.ts";
import { toArrayObject } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { amountIn, type Fact, factRows, largeSum } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { headRow, listRow, type RowTexts } from "../screen/lists/listRows.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { getText, say } from "../texts/texts.ts";

/** Shows a page that only tells something, in its sections. */
export function showDetail(page: string, ...sections: Safe[]): void {
  setValueElement(`#${page}_detail`, join(...sections));
  changePage(page);
}

/** The amount that a page is about. */
export const amountSection = (label: string, amount: unknown): Safe =>
  safe`<section class="card center">${largeSum({ label, amount: amountIn(amount) })}</section>`;

/** Shows what a form is about: an amount over the field for another one, and the details below. */
export function fillCreditForm(page: string, label: string, amount: unknown, facts: Fact[]): void {
  setValueElement(`#${page}_sum`, largeSum({ label, amount: amountIn(amount) }));
  setValueElement(`#${page}_facts`, factRows(facts));
}

/** Stands in a field in which nothing has been chosen: it doesn't look like a value. */
export const asPrompt = (prompt: string): Safe => safe`<span class="grey no-bold">${prompt}</span>`;

/** What a list of deposits calls its columns and its sum. */
export interface DepositTitles {
  amount?: string;
  rate?: string;
  ends?: string;
  total?: string;
}

/** Deposits with what they hold together. Titles are as usual where none is given. */
export function depositSection(heading: string, deposits: Deposit[], titles: DepositTitles = {}, row = listRow): Safe {
  const { total = getText("bankService.savings.TermDeposit.viewinfo.totalAmount") } = titles;
  const rows = deposits.map((deposit) => row(textsOf(deposit)));
  return listSection(heading, depositHeads(titles), ...rows, totalRow(total, totalOf(deposits)));
}

export const listSection = (heading: string, ...rows: Safe[]): Safe =>
  safe`<h2 class="over">${heading}</h2><ul class="card list">${rows}</ul>`;

export const totalRow = (label: string, amount: number): Safe =>
  listRow({ left: safe`<b>${label}</b>`, right: amountIn(amount) });

/** What deposits hold together: not a number when that isn't known of one. */
export const totalOf = (deposits: Deposit[]): number =>
  deposits.reduce((sum, deposit) => sum + Math.trunc(readMoney(heldOn(deposit)) ?? Number.NaN), 0);

/** The bank's own books have an amount in one field alone. */
export const heldOn = ({ tdAmountNumber, tdAmount }: Deposit) => tdAmountNumber || tdAmount;

export const depositHeads = ({
  amount = getText("bankService.savings.TermDeposit.viewinfo.amount"),
  rate = getText("b.interestRateTitle"),
  ends = getText("loanInfo.endDate"),
}: DepositTitles): Safe => headRow(safe`${getText("loanInfo.numberSavings")}<br>${ends}`, amount, rate);

/** What the lists of an overdraft that is open call a deposit's last day. */
export const dueOn = (): string => say("Ngày đến hạn", "Due date");

export const rateOf = ({ listRate }: Deposit): string => toArrayObject(listRate)[0]?.value || "-";

const textsOf = (deposit: Deposit): RowTexts => ({
  left: deposit.accountNo,
  belowLeft: deposit.endDate,
  right: amountIn(heldOn(deposit)),
  belowRight: rateOf(deposit),
});

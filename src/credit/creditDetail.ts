import { join, type Safe, safe } from "../core/markup.ts";
import { toArrayObject } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factRows, largeSum } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { headRow, listRow, type RowTexts } from "../screen/lists/listRows.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { getText, say } from "../texts/texts.ts";

/** Writes sections into a page's "_detail" element and opens the page. */
export function openDetailPage(page: string, ...sections: Safe[]): void {
  setValueElement(`#${page}_detail`, join(...sections));
  changePage(page);
}

/** Returns a card with one large amount, for the top of a page. */
export const amountSection = (label: string, amount: unknown): Safe =>
  safe`<section class="card center">${largeSum({ label, amount: amountOrBlank(amount) })}</section>`;

/** Writes the facts of a loan or an overdraft into its form: one large amount at the top, and the details below. */
export function fillCreditForm(page: string, label: string, amount: unknown, facts: Fact[]): void {
  setValueElement(`#${page}_sum`, largeSum({ label, amount: amountOrBlank(amount) }));
  setValueElement(`#${page}_facts`, factRows(facts));
}

/** Returns the grey prompt for a field in which nothing has been chosen yet. */
export const choicePrompt = (prompt: string): Safe => safe`<span class="grey no-bold">${prompt}</span>`;

/** The labels of a list of deposits: its columns and its total. One that is missing has the usual text. */
export interface DepositTitles {
  amount?: string;
  rate?: string;
  ends?: string;
  total?: string;
}

/** Returns a list of deposits with their total below. */
export function depositSection(heading: string, deposits: Deposit[], titles: DepositTitles = {}, row = listRow): Safe {
  const { total = getText("bankService.savings.TermDeposit.viewinfo.totalAmount") } = titles;
  const rows = deposits.map((deposit) => row(rowTextsOf(deposit)));
  return listSection(heading, depositHeadRow(titles), ...rows, totalRow(total, totalOfDeposits(deposits)));
}

/** Returns a list under its heading. */
export const listSection = (heading: string, ...rows: Safe[]): Safe =>
  safe`<h2 class="over">${heading}</h2><ul class="card list">${rows}</ul>`;

/** Returns the last row of a list, with its total. */
export const totalRow = (label: string, amount: number): Safe =>
  listRow({ left: safe`<b>${label}</b>`, right: amountOrBlank(amount) });

/** Returns the sum of the deposits' balances, each cut to whole đồng. NaN when one of them can't be read. */
export const totalOfDeposits = (deposits: Deposit[]): number =>
  deposits.reduce((sum, deposit) => sum + Math.trunc(readMoney(depositBalance(deposit)) ?? Number.NaN), 0);

/** Returns a deposit's balance. The core banking system fills only one of the two fields. */
export const depositBalance = ({ tdAmountNumber, tdAmount }: Deposit) => tdAmountNumber || tdAmount;

/** Returns the column titles of a list of deposits. */
export const depositHeadRow = ({
  amount = getText("bankService.savings.TermDeposit.viewinfo.amount"),
  rate = getText("b.interestRateTitle"),
  ends = getText("loanInfo.endDate"),
}: DepositTitles): Safe => headRow(safe`${getText("loanInfo.numberSavings")}<br>${ends}`, amount, rate);

/** Returns the column title for the last day of deposits that secure an existing overdraft. */
export const dueDateLabel = (): string => say("Ngày đến hạn", "Due date");

/** Returns a deposit's interest rate, or "-" when the bank gives none. */
export const depositRateText = ({ listRate }: Deposit): string => toArrayObject(listRate)[0]?.value || "-";

const rowTextsOf = (deposit: Deposit): RowTexts => ({
  left: deposit.accountNo,
  belowLeft: deposit.endDate,
  right: amountOrBlank(depositBalance(deposit)),
  belowRight: depositRateText(deposit),
});

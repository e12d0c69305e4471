import { joinHtml, type SafeHtml, safe } from "../core/markup.ts";
import { toArray } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { amountOrBlank, type Fact, factRows, largeSum } from "../screen/facts.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { headRow, listRow, type RowTexts } from "../screen/lists/listRows.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { getText, say } from "../texts/texts.ts";

/** Writes sections of HTML into a loaded page's `#<page>_detail`, in place of what it contained, and opens the page. */
export function openDetailPage(page: string, ...sections: SafeHtml[]): void {
  writeValue(`#${page}_detail`, joinHtml(...sections));
  changePage(page);
}

/** Returns a section with one large amount, for the top of a page. */
export const amountSection = (label: string, amount: unknown): SafeHtml =>
  safe`<section class="card center">${largeSum({ label, amount: amountOrBlank(amount) })}</section>`;

/** Writes an amount with its label into `#<page>_sum`, in large type, and facts into `#<page>_facts`. Doesn't open the page. */
export function fillCreditForm(page: string, label: string, amount: unknown, facts: Fact[]): void {
  writeValue(`#${page}_sum`, largeSum({ label, amount: amountOrBlank(amount) }));
  writeValue(`#${page}_facts`, factRows(facts));
}

/** Returns the grey text for a field in which nothing has been chosen yet. */
export const choicePrompt = (prompt: string): SafeHtml => safe`<span class="grey no-bold">${prompt}</span>`;

/** The labels of a list of deposits: its column titles and its total. Each has a usual text. */
export interface DepositLabels {
  amount?: string;
  rate?: string;
  ends?: string;
  total?: string;
}

/**
 * Returns the HTML of a list of deposits: a heading, column titles, a row for each and their total. `labels` replaces the usual column
 * titles and the label of the total. If a tap on a deposit opens something, pass `numberRow` as `makeRow` and bind the buttons.
 */
export function depositSection(heading: string, deposits: Deposit[], labels: DepositLabels = {}, makeRow = listRow): SafeHtml {
  const { total = getText("bankService.savings.TermDeposit.viewinfo.totalAmount") } = labels;
  const rows = deposits.map((deposit) => makeRow(rowTextsOf(deposit)));
  return listSection(heading, depositHeadRow(labels), ...rows, totalRow(total, totalOfDeposits(deposits)));
}

export const listSection = (heading: string, ...rows: SafeHtml[]): SafeHtml =>
  safe`<h2 class="over">${heading}</h2><ul class="card list">${rows}</ul>`;

export const totalRow = (label: string, amount: number): SafeHtml =>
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
}: DepositLabels): SafeHtml => headRow(safe`${getText("loanInfo.numberSavings")}<br>${ends}`, amount, rate);

/** Returns the column title for the last day of deposits that secure an existing overdraft. */
export const dueDateLabel = (): string => say("Ngày đến hạn", "Due date");

/** Returns a deposit's interest rate, or "-" when the bank gives none. */
export const depositRateText = ({ listRate }: Deposit): string => toArray(listRate)[0]?.value || "-";

const rowTextsOf = (deposit: Deposit): RowTexts => ({
  left: deposit.accountNo,
  belowLeft: deposit.endDate,
  right: amountOrBlank(depositBalance(deposit)),
  belowRight: depositRateText(deposit),
});

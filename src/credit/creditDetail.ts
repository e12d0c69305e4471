import { join, type Safe, safe } from "../core/markup.ts";
import { callNamed } from "../core/names.ts";
import { toArrayObject } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { findIn } from "../screen/elements.ts";
import { amountIn, type Fact, factRows, largeSum } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { headRow, listRow, numberRow, type RowTexts } from "../screen/lists/listRows.ts";
import { changePageMobile } from "../screen/pages/changePage.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { getText } from "../texts/texts.ts";

/** Shows a page that only tells something, in its sections. */
export function showDetail(page: string, ...sections: Safe[]): void {
  setValueElement(`#${page}_detail`, join(...sections));
  changePageMobile(page);
}

/** The service that a page belongs to. */
interface Service {
  categoryCode: string;
  productCode?: string;
}

interface SecuringDeposits {
  deposits: Deposit[];
  /** What their sum is called, where it isn't as usual. */
  total?: string;
}

/** The same for what is secured by deposits. A tap on one shows what it is worth now. */
export function showSecured(page: string, service: Service, securing: SecuringDeposits, ...sections: Safe[]): void {
  const { deposits } = securing;
  const secured = deposits.length > 0 ? [depositSection(getText("loanInfo.amountSavings"), securing, numberRow)] : [];
  showDetail(page, ...sections, ...secured);
  findIn(page, ".list button").forEach((button, i) => {
    bindClick(button, () => callNamed("QuerySavings.openDeposit", [deposits[i], service]));
  });
}

/** The amount that a page is about. */
export const amountSection = (label: string, amount: unknown): Safe =>
  safe`<section class="card center">${largeSum({ label, amount: amountIn(amount) })}</section>`;

/** Shows what a form is about: an amount over the field for another one, and the details below. */
export function fillCreditForm(page: string, label: string, amount: unknown, facts: Fact[]): void {
  setValueElement(`#${page}_sum`, largeSum({ label, amount: amountIn(amount) }));
  setValueElement(`#${page}_facts`, factRows(facts));
}

/** Deposits with what they hold together. */
export function depositSection(heading: string, securing: SecuringDeposits, row = listRow): Safe {
  const { deposits, total = getText("bankService.savings.TermDeposit.viewinfo.totalAmount") } = securing;
  const totalRow = listRow({ left: safe`<b>${total}</b>`, right: amountIn(totalOf(deposits)) });
  const rows = deposits.map((deposit) => row(textsOf(deposit)));
  return safe`<h2 class="over">${heading}</h2><ul class="card list">${depositHeads()}${rows}${totalRow}</ul>`;
}

/** What deposits hold together: not a number when that isn't known of one. */
export const totalOf = (deposits: Deposit[]): number =>
  deposits.reduce((sum, deposit) => sum + Math.trunc(readMoney(heldOn(deposit)) ?? Number.NaN), 0);

/** The bank's own books have an amount in one field alone. */
export const heldOn = ({ tdAmountNumber, tdAmount }: Deposit) => tdAmountNumber || tdAmount;

const depositHeads = () =>
  headRow(
    safe`${getText("loanInfo.numberSavings")}<br>${getText("loanInfo.endDate")}`,
    getText("bankService.savings.TermDeposit.viewinfo.amount"),
    getText("b.interestRateTitle"),
  );

export const rateOf = ({ listRate }: Deposit): string => perYear(toArrayObject(listRate)[0]?.value);

/** A rate where no label says what it is. */
export const perYear = (rate?: string | number): string => (rate ? `${rate}${getText("b.year")}` : "-");

const textsOf = (deposit: Deposit): RowTexts => ({
  left: deposit.accountNo,
  belowLeft: deposit.endDate,
  right: amountIn(heldOn(deposit)),
  belowRight: rateOf(deposit),
});

import { join, type Safe, safe } from "../core/markup.ts";
import { callNamed } from "../core/names.ts";
import { toArrayObject } from "../core/values.ts";
import type { Deposit } from "../customer/deposits.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { findIn } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { amountIn, headRow, listRow, numberRow, type RowTexts } from "../screen/lists/listRows.ts";
import { changePageMobile } from "../screen/pages/navigation.ts";
import { amountOver, renderRows } from "../screen/rows.ts";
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

/** The same for what is secured by deposits. A tap on one shows what it is worth now. */
export function showSecured(page: string, service: Service, deposits: Deposit[], ...sections: Safe[]): void {
  const secured = deposits.length > 0 ? [depositSection(getText("loanInfo.amountSavings"), deposits, numberRow)] : [];
  showDetail(page, ...sections, ...secured);
  findIn(page, ".list button").forEach((button, i) => {
    bindClick(button, () => callNamed("QuerySavings.openDeposit", [deposits[i], service]));
  });
}

/** The amount that a page is about. */
export const amountSection = (label: string, amount: unknown): Safe =>
  safe`<section class="card center">${amountOver(label, amountIn(amount))}</section>`;

/** Shows what a form is about: an amount over the field for another one, and the details below. */
export function fillForm(page: string, label: string, amount: unknown, facts: Fact[]): void {
  setValueElement(`#${page}_sum`, amountOver(label, amountIn(amount)));
  setValueElement(`#${page}_facts`, factRows(facts));
}

/** A label and its value. Without a value the row is left out. */
export type Fact = [label: string, value?: string | number | Safe | false];

export const infoSection = (heading: string, facts: Fact[]): Safe =>
  safe`<h2 class="over">${heading}</h2><dl class="card info">${factRows(facts)}</dl>`;

const factRows = (facts: Fact[]): Safe =>
  renderRows(
    facts.map(([label, value]) => ({ label, value })),
    "facts",
  );

/** Deposits with what they hold together. */
export function depositSection(heading: string, deposits: Deposit[], row = listRow): Safe {
  const totalRow = listRow({
    left: safe`<b>${getText("bankService.loan.query.tongsotiendathauchi")}</b>`,
    right: amountIn(totalOf(deposits)),
  });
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

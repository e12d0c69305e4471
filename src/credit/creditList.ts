import { joinHtml, type SafeHtml, safe } from "../core/markup.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { findIn, showIf } from "../screen/elements.ts";
import { amountOrBlank, type Fact, factRows } from "../screen/facts.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import type { Loan } from "./loans/functions.ts";
import { leftToDrawLabel } from "./overdrafts/facts.ts";
import type { Overdraft } from "./overdrafts/functions.ts";

/** A loan or an overdraft, as `openCreditList` shows it. */
export interface CreditItem {
  /** Stands above the item. The first item of a group has one. */
  heading?: string;
  numberLabel: string;
  number?: string;
  amountLabel: string;
  amount: unknown;
  /** For overdrafts only: the limit, and how much of it can still be drawn. */
  limit?: { most: unknown; left: unknown };
  facts: Fact[];
  /** Runs when the customer taps the item. */
  open(): void;
}

/** The labels that a list shows beside the values of a loan or an overdraft. */
export interface Labels {
  number: string;
  owed: string;
  rate: string;
  ends: string;
}

/** Returns the usual labels for `makeLoanItem`. */
export const makeLoanLabels = (): Labels => ({
  number: say("Số hợp đồng", "Loan contract number"),
  owed: getText("bankService.loan.open.tableth.amountLoan"),
  rate: getText("bankService.loan.open.tableth.interestLoan"),
  ends: getText("bankService.loan.open.tableth.gotoDate"),
});

/** Returns a loan as an item for `openCreditList`. `open` runs when the customer taps it. */
export const makeLoanItem = (loan: Loan, labels: Labels, open: () => void): CreditItem => ({
  numberLabel: labels.number,
  number: loan.contactNo,
  amountLabel: labels.owed,
  amount: loan.principalOutAmount,
  facts: [
    [labels.rate, loan.interestRate],
    [labels.ends, loan.expireDate],
  ],
  open,
});

/** Returns an overdraft as an item for `openCreditList`. `open` runs when the customer taps it. */
export const makeOverdraftItem = (overdraft: Overdraft, labels: Labels & { limit: string }, open: () => void): CreditItem => ({
  numberLabel: labels.number,
  number: overdraft.ovdAccountNo,
  amountLabel: labels.owed,
  amount: overdraft.ovdUtilisation,
  limit: { most: overdraft.ovdLimit, left: overdraft.ovdAvailable },
  facts: [
    [labels.limit, amountOrBlank(overdraft.ovdLimit)],
    [labels.rate, overdraft.ovdInterest || "_"],
    [labels.ends, overdraft.ovdEndDate],
  ],
  open,
});

/** Returns the text with the bold word "Note" before it. */
export const makeNote = (text: string): SafeHtml => safe`<b>${getText("common.note")}</b>: ${text}`;

/** The content of a page with the view's part "credit-list". */
interface CreditList {
  items: CreditItem[];
  /** The text for an empty list. If it is "", nothing is shown. */
  emptyText?: string;
  note: SafeHtml;
  total?: { label: string; amount: unknown };
  /** By default the name in `user().customer`. */
  customerName?: string;
}

/** Opens a loaded page with the view's part "credit-list", and writes the loans or overdrafts, their total and a note into it. */
export function openCreditList(
  page: string,
  { items, emptyText = say("Quý khách chưa có khoản vay nào", "You have no loan yet"), note, total, customerName }: CreditList,
): void {
  const write = (cell: string, value: unknown) => writeValue(`#${page}_${cell}`, value);
  write("customerName", customerName || user().customer.customerName);
  write("list", items.length > 0 ? joinHtml(...items.map(makeHtml)) : emptyText && safe`<p class="card empty">${emptyText}</p>`);
  write("note", note);
  write("totalLabel", total?.label);
  write("total", total && amountOrBlank(total.amount));
  showIf(findIn(page, ".fix-bottom > .total"), total);
  findIn(page, ".opens").forEach((button, i) => {
    bindClick(button, items[i]?.open);
  });
  changePage(page);
}

function makeHtml({ heading, numberLabel, number, amountLabel, amount, limit, facts }: CreditItem): SafeHtml {
  return safe`${heading && safe`<h2 class="over">${heading}</h2>`}<section class="card">
    <button type="button" class="opens">${numberLabel} <span class="number">${number}</span></button>
    <div><p class="hint">${amountLabel}</p><p class="sum">${amountOrBlank(amount)}</p></div>
    ${limit && makeUsageHtml(amount, limit)}
    <dl class="facts">${factRows(facts)}</dl>
  </section>`;
}

/** Returns a bar that shows how much of an overdraft's limit is used, and below it the amount that can still be drawn. */
function makeUsageHtml(used: unknown, { most, left }: { most: unknown; left: unknown }): SafeHtml {
  const [whole, part] = [most, used].map(readMoney);
  const isKnown = whole !== undefined && part !== undefined;
  return safe`${isKnown && safe`<meter aria-hidden="true" max="${whole || 1}" value="${Math.abs(part)}"></meter>`}
    <p class="total"><span>${leftToDrawLabel()}</span><b>${amountOrBlank(left)}</b></p>`;
}

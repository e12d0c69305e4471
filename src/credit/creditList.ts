import { join, type Safe, safe } from "../core/markup.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { findIn, showIf } from "../screen/elements.ts";
import { amountIn, type Fact, factRows } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import type { Loan } from "./loans/functions.ts";
import { leftToDraw } from "./overdrafts/facts.ts";
import type { Overdraft } from "./overdrafts/functions.ts";

/** What a list says of a loan or an overdraft. A tap on its card opens it. */
export interface CreditCard {
  /** Begins a group of cards. */
  heading?: string;
  numberLabel: string;
  number?: string;
  amountLabel: string;
  amount: unknown;
  /** Of an overdraft: how much of it is used. */
  limit?: { most: unknown; left: unknown };
  facts: Fact[];
  open(): void;
}

/** What a list calls the figures on its cards. */
export interface CardTitles {
  number: string;
  owed: string;
  rate: string;
  ends: string;
}

export const loanTitles = (): CardTitles => ({
  number: say("Số hợp đồng", "Loan contract number"),
  owed: getText("bankService.loan.open.tableth.amountLoan"),
  rate: getText("bankService.loan.open.tableth.interestLoan"),
  ends: getText("bankService.loan.open.tableth.gotoDate"),
});

export const loanCard = (loan: Loan, titles: CardTitles, open: () => void): CreditCard => ({
  numberLabel: titles.number,
  number: loan.contactNo,
  amountLabel: titles.owed,
  amount: loan.principalOutAmount,
  facts: [
    [titles.rate, loan.interestRate],
    [titles.ends, loan.expireDate],
  ],
  open,
});

export const overdraftCard = (overdraft: Overdraft, titles: CardTitles & { limit: string }, open: () => void): CreditCard => ({
  numberLabel: titles.number,
  number: overdraft.ovdAccountNo,
  amountLabel: titles.owed,
  amount: overdraft.ovdUtilisation,
  limit: { most: overdraft.ovdLimit, left: overdraft.ovdAvailable },
  facts: [
    [titles.limit, amountIn(overdraft.ovdLimit)],
    [titles.rate, overdraft.ovdInterest || "_"],
    [titles.ends, overdraft.ovdEndDate],
  ],
  open,
});

export const noteOf = (text: string): Safe => safe`<b>${getText("common.note")}</b>: ${text}`;

/** What a page of the view part "credit-list" shows. */
interface CreditList {
  cards: CreditCard[];
  /** Said in place of cards when there are none; nothing is, when it is empty. */
  none?: string;
  note: Safe;
  total?: { label: string; amount: unknown };
  /** As the bank names the customer here; where it doesn't, as their file does. */
  owner?: string;
}

export function showCreditList(
  page: string,
  { cards, none = say("Quý khách chưa có khoản vay nào", "You have no loan yet"), note, total, owner }: CreditList,
): void {
  const write = (cell: string, value: unknown) => setValueElement(`#${page}_${cell}`, value);
  write("customerName", owner || user().customer.customerName);
  write("list", cards.length > 0 ? join(...cards.map(cardMarkup)) : none && safe`<p class="card empty">${none}</p>`);
  write("note", note);
  write("totalLabel", total?.label);
  write("total", total && amountIn(total.amount));
  showIf(findIn(page, ".fix-bottom > .total"), total);
  findIn(page, ".opens").forEach((button, i) => {
    bindClick(button, cards[i]?.open);
  });
  changePage(page);
}

function cardMarkup({ heading, numberLabel, number, amountLabel, amount, limit, facts }: CreditCard): Safe {
  return safe`${heading && safe`<h2 class="over">${heading}</h2>`}<section class="card">
    <button type="button" class="opens">${numberLabel} <span class="number">${number}</span></button>
    <div><p class="hint">${amountLabel}</p><p class="sum">${amountIn(amount)}</p></div>
    ${limit && usedPart(amount, limit)}
    <dl class="facts">${factRows(facts)}</dl>
  </section>`;
}

function usedPart(used: unknown, { most, left }: { most: unknown; left: unknown }): Safe {
  const [whole, part] = [most, used].map(readMoney);
  const isKnown = whole !== undefined && part !== undefined;
  return safe`${isKnown && safe`<meter aria-hidden="true" max="${whole || 1}" value="${Math.abs(part)}"></meter>`}
    <p class="total"><span>${leftToDraw()}</span><b>${amountIn(left)}</b></p>`;
}

import { join, type Safe, safe } from "../core/markup.ts";
import { readMoney } from "../platform/widgets/money.ts";
import { findIn, showIf } from "../screen/elements.ts";
import { amountOrBlank, type Fact, factRows } from "../screen/facts.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { user } from "../session/user.ts";
import { getText, say } from "../texts/texts.ts";
import type { Loan } from "./loans/functions.ts";
import { leftToDrawLabel } from "./overdrafts/facts.ts";
import type { Overdraft } from "./overdrafts/functions.ts";

/** A loan or an overdraft in a list of them. */
export interface CreditListCard {
  /** Stands above the card. The first card of a group has one. */
  heading?: string;
  numberLabel: string;
  number?: string;
  amountLabel: string;
  amount: unknown;
  /** For overdrafts only: the limit, and how much of it can still be drawn. */
  limit?: { most: unknown; left: unknown };
  facts: Fact[];
  /** Runs when the customer taps the number. */
  open(): void;
}

/** The labels of the figures on a card. */
export interface CardTitles {
  number: string;
  owed: string;
  rate: string;
  ends: string;
}

/** Returns the usual labels for the cards of loans. */
export const makeLoanCardTitles = (): CardTitles => ({
  number: say("Số hợp đồng", "Loan contract number"),
  owed: getText("bankService.loan.open.tableth.amountLoan"),
  rate: getText("bankService.loan.open.tableth.interestLoan"),
  ends: getText("bankService.loan.open.tableth.gotoDate"),
});

/** Returns the card of a loan. `open` runs when the customer taps its number. */
export const makeLoanCard = (loan: Loan, titles: CardTitles, open: () => void): CreditListCard => ({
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

/** Returns the card of an overdraft. `open` runs when the customer taps its number. */
export const makeOverdraftCard = (
  overdraft: Overdraft,
  titles: CardTitles & { limit: string },
  open: () => void,
): CreditListCard => ({
  numberLabel: titles.number,
  number: overdraft.ovdAccountNo,
  amountLabel: titles.owed,
  amount: overdraft.ovdUtilisation,
  limit: { most: overdraft.ovdLimit, left: overdraft.ovdAvailable },
  facts: [
    [titles.limit, amountOrBlank(overdraft.ovdLimit)],
    [titles.rate, overdraft.ovdInterest || "_"],
    [titles.ends, overdraft.ovdEndDate],
  ],
  open,
});

/** Returns a text that begins with the bold word "Note". */
export const makeNote = (text: string): Safe => safe`<b>${getText("common.note")}</b>: ${text}`;

/** The content of a page with the view part "credit-list". */
interface CreditList {
  cards: CreditListCard[];
  /** The text when there are no cards. If it is "", the list stays empty. */
  none?: string;
  note: Safe;
  total?: { label: string; amount: unknown };
  /** The customer's name. By default the name in `user().customer`. */
  owner?: string;
}

/** Opens a page with a list of loans or overdrafts, each on a card, and their total. */
export function openCreditList(
  page: string,
  { cards, none = say("Quý khách chưa có khoản vay nào", "You have no loan yet"), note, total, owner }: CreditList,
): void {
  const write = (cell: string, value: unknown) => setValueElement(`#${page}_${cell}`, value);
  write("customerName", owner || user().customer.customerName);
  write("list", cards.length > 0 ? join(...cards.map(cardMarkup)) : none && safe`<p class="card empty">${none}</p>`);
  write("note", note);
  write("totalLabel", total?.label);
  write("total", total && amountOrBlank(total.amount));
  showIf(findIn(page, ".fix-bottom > .total"), total);
  findIn(page, ".opens").forEach((button, i) => {
    bindClick(button, cards[i]?.open);
  });
  changePage(page);
}

function cardMarkup({ heading, numberLabel, number, amountLabel, amount, limit, facts }: CreditListCard): Safe {
  return safe`${heading && safe`<h2 class="over">${heading}</h2>`}<section class="card">
    <button type="button" class="opens">${numberLabel} <span class="number">${number}</span></button>
    <div><p class="hint">${amountLabel}</p><p class="sum">${amountOrBlank(amount)}</p></div>
    ${limit && usageMarkup(amount, limit)}
    <dl class="facts">${factRows(facts)}</dl>
  </section>`;
}

/** Returns a bar for the used part of an overdraft's limit, and the amount left. */
function usageMarkup(used: unknown, { most, left }: { most: unknown; left: unknown }): Safe {
  const [whole, part] = [most, used].map(readMoney);
  const isKnown = whole !== undefined && part !== undefined;
  return safe`${isKnown && safe`<meter aria-hidden="true" max="${whole || 1}" value="${Math.abs(part)}"></meter>`}
    <p class="total"><span>${leftToDrawLabel()}</span><b>${amountOrBlank(left)}</b></p>`;
}

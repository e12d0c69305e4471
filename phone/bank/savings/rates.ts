import type { Rate } from "../../../src/savings/functions.ts";
import { type Deposit, interestOfTerm } from "./deposits.ts";
import { dayFromToday, type Term } from "./interest.ts";

/** A term that the bank offers for new deposits. */
export interface Offer {
  accountClass: string;
  method: Deposit["method"];
  term: Term;
  rate: number;
  isUsual?: boolean;
}

const MONTHLY: [months: number, rate: number][] = [
  [1, 3.4],
  [3, 4.2],
  [6, 5.6],
  [9, 5.7],
  [12, 6.1],
  [13, 6.1],
  [18, 6.2],
  [24, 6.3],
  [36, 6.3],
];

/** How much less interest there is if it is paid before the end, and every how many months a term with it is offered. */
const EARLY: [method: Deposit["method"], every: number, less: number][] = [
  ["CK", 1, 0],
  ["DK", 3, 0.5],
  ["MK", 3, 0.2],
  ["QK", 6, 0.1],
];

const twoDigits = (length: number) => String(length).padStart(2, "0");
const reduced = (rate: number, by: number) => Math.round((rate - by) * 10) / 10;

export const TERM_OFFERS: Offer[] = [
  { accountClass: "VM02WCK", method: "CK", term: { length: 2, unit: "W" }, rate: 0.5 },
  ...EARLY.flatMap(([method, every, by]) =>
    MONTHLY.filter(([months]) => months % every === 0).map(
      ([length, rate]): Offer => ({
        accountClass: `VM${twoDigits(length)}${method}`,
        method,
        term: { length, unit: "M" },
        rate: reduced(rate, by),
        isUsual: method === "CK" && length === 6,
      }),
    ),
  ),
];

/** The terms for pots. The usual one has the general code for pots. */
export const BOOK_OFFERS: Offer[] = MONTHLY.filter(([months]) => months % 3 === 0).map(([length, rate]) => ({
  accountClass: length === 12 ? "VM0388" : `VM${twoDigits(length)}GG`,
  method: "CK",
  term: { length, unit: "M" },
  rate: reduced(rate, 0.3),
  isUsual: length === 12,
}));

/** The least amounts for a term deposit, and for a pot or a payment into it. */
export const LEAST = { term: 1_000_000, pot: 100_000 };

/** Returns an offer as the app gets it. If an amount is given, it has the result for that amount, too. */
export const rateOf = (offer: Offer, amount?: number): Rate => ({
  savingsInterestType: offer.method,
  interestDefault: offer.isUsual ? "Y" : "N",
  period: twoDigits(offer.term.length),
  unit: offer.term.unit,
  savingsInterest: String(offer.rate),
  accountClass: offer.accountClass,
  interestExpectAmount: amount && String(amount + interestOfTerm(makeDeposit(offer, amount))),
});

/** Makes the deposit that an offer would give today. */
export function makeDeposit({ accountClass, method, term, rate }: Offer, amount: number): Deposit {
  const opened = dayFromToday();
  return {
    number: "",
    kind: "ST",
    channel: "MRV_PN",
    rollsOver: "all",
    account: "",
    borrowed: 0,
    accountClass,
    method,
    term,
    opened,
    lots: [{ amount, since: opened, rate }],
  };
}

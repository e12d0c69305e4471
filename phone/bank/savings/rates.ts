import type { TermOffer } from "../../../src/savings/functions.ts";
import { type Deposit, termInterest } from "./deposits.ts";
import { dayFromToday, type Term } from "./interest.ts";

/** A term that the bank offers for new deposits. */
export interface Offer {
  accountClass: string;
  interestPayment: Deposit["interestPayment"];
  term: Term;
  rate: number;
  isDefault?: boolean;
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

/** The offers for each `interestPayment`. Their terms are multiples of `step` months, and their rates are lower by `reduction`. */
const EARLY_INTEREST: [interestPayment: Deposit["interestPayment"], step: number, reduction: number][] = [
  ["CK", 1, 0],
  ["DK", 3, 0.5],
  ["MK", 3, 0.2],
  ["QK", 6, 0.1],
];

const twoDigits = (length: number) => String(length).padStart(2, "0");
const reduce = (rate: number, reduction: number) => Math.round((rate - reduction) * 10) / 10;

export const TERM_OFFERS: Offer[] = [
  { accountClass: "VM02WCK", interestPayment: "CK", term: { length: 2, unit: "W" }, rate: 0.5 },
  ...EARLY_INTEREST.flatMap(([interestPayment, step, reduction]) =>
    MONTHLY.filter(([months]) => months % step === 0).map(
      ([length, rate]): Offer => ({
        accountClass: `VM${twoDigits(length)}${interestPayment}`,
        interestPayment,
        term: { length, unit: "M" },
        rate: reduce(rate, reduction),
        isDefault: interestPayment === "CK" && length === 6,
      }),
    ),
  ),
];

/** The terms for savings pots. The default has the general code for pots. */
export const POT_OFFERS: Offer[] = MONTHLY.filter(([months]) => months % 3 === 0).map(([length, rate]) => ({
  accountClass: length === 12 ? "VM0388" : `VM${twoDigits(length)}GG`,
  interestPayment: "CK",
  term: { length, unit: "M" },
  rate: reduce(rate, 0.3),
  isDefault: length === 12,
}));

/** The smallest amounts for a term deposit, and for a savings pot or money added to it. */
export const MINIMUM = { term: 1_000_000, pot: 100_000 };

/** Returns a term as the app gets it. With an `amount`, it has the payout for that amount. */
export const makeTermOffer = (offer: Offer, amount?: number): TermOffer => ({
  savingsInterestType: offer.interestPayment,
  interestDefault: offer.isDefault ? "Y" : "N",
  period: twoDigits(offer.term.length),
  unit: offer.term.unit,
  savingsInterest: String(offer.rate),
  accountClass: offer.accountClass,
  interestExpectAmount: amount && String(amount + termInterest(makeDeposit(offer, amount))),
});

/** Returns the deposit that a customer would open today with these terms. */
export function makeDeposit({ accountClass, interestPayment, term, rate }: Offer, amount: number): Deposit {
  const opened = dayFromToday();
  return {
    number: "",
    kind: "ST",
    channel: "MRV_PN",
    rollsOver: "all",
    account: "",
    borrowed: 0,
    accountClass,
    interestPayment,
    term,
    opened,
    lots: [{ amount, since: opened, rate }],
  };
}

import { type Deposit, depositsOf, maturityOf, principalOf } from "../savings/deposits.ts";
import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { part, type Store } from "../store.ts";

/** A loan that is secured by a deposit. What a screen says of it is computed from this, and from the deposit. */
export interface Loan {
  contractNo: string;
  accountNo: string;
  channel: "TELLER" | "PNONLINE";
  /** The number of the deposit; a loan from the counter may have another security. */
  deposit?: string;
  borrowed: number;
  /** What of it hasn't been paid back. */
  principal: number;
  /** Percent a year. */
  rate: number;
  opened: Date;
  /** Since when the principal is what it is, and the interest of before that hasn't been paid. */
  since: Date;
  unpaidInterest: number;
  repayOn: Date;
}

export const loansOf = part<Loan[]>(({ customer }) => FIRST_LOANS[customer.userName]?.() ?? []);

/** The interest that is owed on a day. */
export const accruedOn = ({ principal, rate, since, unpaidInterest }: Loan, until = dayFromToday()): number =>
  unpaidInterest + interestOn({ amount: principal, since, rate }, until);

/** What settles the loan today. */
export const owedOn = (loan: Loan): number => loan.principal + accruedOn(loan);

/** Of each deposit that much can be borrowed. */
const PART = 0.9;
/** Percent a year that a loan costs above its deposit's interest. */
const ABOVE_DEPOSIT = 2.5;

export const mostOn = (deposit: Deposit): number => Math.floor((principalOf(deposit) * PART) / 1000) * 1000;
export const leftOn = (deposit: Deposit): number => mostOn(deposit) - deposit.borrowed;
export const loanRateOn = ({ lots }: Deposit): number => Math.round(((lots[0]?.rate ?? 0) + ABOVE_DEPOSIT) * 10) / 10;

/** Deposits from this app that something can still be borrowed on. */
export const securitiesOf = (store: Store): Deposit[] =>
  depositsOf(store).filter((deposit) => deposit.kind === "ST" && deposit.channel !== "TELLER" && leftOn(deposit) > 0);

export function openLoan(store: Store, deposit: Deposit, amount: number, repayOn = maturityOf(deposit)): Loan {
  const { loanContractCode: contractNo, loanAccountNo: accountNo } = nextNumbers(store);
  const today = dayFromToday();
  const loan: Loan = {
    contractNo,
    accountNo,
    channel: "PNONLINE",
    deposit: deposit.number,
    borrowed: amount,
    principal: amount,
    rate: loanRateOn(deposit),
    opened: today,
    since: today,
    unpaidInterest: 0,
    repayOn,
  };
  deposit.borrowed += amount;
  loansOf(store).push(loan);
  numbers(store).given += 1;
  return loan;
}

const numbers = part(() => ({ given: 500_123 }));

/** What the next loans will be called. */
export function nextNumbers(store: Store, after = 0) {
  const number = numbers(store).given + 1 + after;
  return { loanContractCode: `LD2609${number}`, loanAccountNo: `0600LD${number}` };
}

/** Pays the interest first, then the loan, which frees the deposit by as much. A loan that is paid back is gone. */
export function payBack(store: Store, loan: Loan, amount: number): void {
  const interest = accruedOn(loan);
  const principal = Math.max(amount - interest, 0);
  loan.unpaidInterest = Math.max(interest - amount, 0);
  loan.principal -= principal;
  loan.since = dayFromToday();
  const deposit = depositsOf(store).find(({ number }) => number === loan.deposit);
  if (deposit) deposit.borrowed -= principal;
  const loans = loansOf(store);
  if (loan.principal === 0) loans.splice(loans.indexOf(loan), 1);
}

export const totalOwed = (loans: Loan[]): number => sum(loans.map(({ principal }) => principal));

const FIRST_LOANS: Record<string, (() => Loan[]) | undefined> = {
  "0912345678": () => [
    {
      contractNo: "LD2609500123",
      accountNo: "0600LD500123",
      channel: "PNONLINE",
      deposit: "060012346571",
      borrowed: 80_000_000,
      principal: 80_000_000,
      rate: 8.5,
      opened: dayFromToday(-60),
      since: dayFromToday(-24),
      unpaidInterest: 0,
      repayOn: dayFromToday(80),
    },
    {
      contractNo: "LD2401300077",
      accountNo: "0600LD300077",
      channel: "TELLER",
      borrowed: 600_000_000,
      principal: 412_500_000,
      rate: 9.8,
      opened: dayFromToday(-820),
      since: dayFromToday(-11),
      unpaidInterest: 0,
      repayOn: dayFromToday(1005),
    },
  ],
};

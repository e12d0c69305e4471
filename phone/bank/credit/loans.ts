import { type Deposit, depositsOf, maturityDate, principalOf } from "../savings/deposits.ts";
import { dayFromToday, interestOn, sum } from "../savings/interest.ts";
import { perCustomer, type Store } from "../store.ts";

/** A loan. Whatever screens show about it is computed from this record and its deposit. */
export interface Loan {
  contractNo: string;
  accountNo: string;
  channel: "TELLER" | "PNONLINE";
  /** The number of the deposit that secures it. A loan from a branch may have another security. */
  deposit?: string;
  borrowed: number;
  /** The part of the loan that hasn't been repaid. */
  principal: number;
  /** The interest, in percent a year. */
  rate: number;
  opened: Date;
  /** The day from which interest is computed. Earlier interest is in `unpaidInterest`. */
  since: Date;
  unpaidInterest: number;
  repayOn: Date;
}

/** Returns a customer's loans. The records change when the customer borrows or repays. */
export const loansOf = perCustomer<Loan[]>(({ customer }) => FIRST_LOANS[customer.userName]?.() ?? []);

/** Returns the interest that the customer owes on a day, which is today if none is given. */
export const accruedOn = ({ principal, rate, since, unpaidInterest }: Loan, until = dayFromToday()): number =>
  unpaidInterest + interestOn({ amount: principal, since, rate }, until);

/** Returns the amount that repays the whole loan today. */
export const owedOn = (loan: Loan): number => loan.principal + accruedOn(loan);

/** The share of a deposit that can be borrowed on it. */
const MAX_SHARE = 0.9;
/** How much more interest a loan costs than its deposit earns, in percent a year. */
const RATE_ABOVE_DEPOSIT = 2.5;

/** Returns how much a deposit can secure in all. */
export const maxLoanOn = (deposit: Deposit): number => Math.floor((principalOf(deposit) * MAX_SHARE) / 1000) * 1000;
/** Returns how much more a deposit can secure. */
export const availableLoanOn = (deposit: Deposit): number => maxLoanOn(deposit) - deposit.borrowed;
export const loanRateOn = ({ lots }: Deposit): number => Math.round(((lots[0]?.rate ?? 0) + RATE_ABOVE_DEPOSIT) * 10) / 10;

/** Returns the term deposits that can secure a loan. Those opened at a branch can't. */
export const securitiesOf = (store: Store): Deposit[] =>
  depositsOf(store).filter((deposit) => deposit.kind === "ST" && deposit.channel !== "TELLER" && availableLoanOn(deposit) > 0);

/** Records a new loan on a deposit. The caller pays the money out. */
export function openLoan(store: Store, deposit: Deposit, amount: number, repayOn = maturityDate(deposit)): Loan {
  const { loanContractCode: contractNo, loanAccountNo: accountNo } = nextLoanNumbers(store);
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
  lastNumberOf(store).number += 1;
  return loan;
}

const lastNumberOf = perCustomer(() => ({ number: 500_123 }));

/** Returns the contract and account number of the next loan, or of a later one if `skipped` others are opened before it. */
export function nextLoanNumbers(store: Store, skipped = 0) {
  const number = lastNumberOf(store).number + 1 + skipped;
  return { loanContractCode: `LD2609${number}`, loanAccountNo: `0600LD${number}` };
}

/**
 * Records a repayment, which covers the interest first and then the principal. The repaid principal frees the same amount of the deposit.
 * Removes a loan that is repaid in full.
 */
export function repay(store: Store, loan: Loan, amount: number): void {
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

/** Returns the amount owed on all these loans, without interest. */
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

import { readDay } from "../../../core/dates.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import type { Pledge } from "./functions.ts";

/** The loan that the customer wants. Without chosen deposits the bank chooses them. */
export interface WantedLoan {
  amount: number;
  /** The repayment date, dd/MM/yyyy, or "". */
  date: string;
  /** The deposits that the customer has ticked, in that order. */
  chosen: Pledge[];
}

/** The deposits that can secure a loan, and the most that can be borrowed on them. */
export interface LendingOffer {
  pledges: Pledge[];
  /** The most that can be borrowed on all deposits together. Undefined while it isn't known. */
  most?: number;
}

/** What is wrong with a wanted loan: the key of a text, or "passed" for a date in the past, which has no text in the tables. */
export type Problem = TextKey | "passed";

/** Returns the text that tells the customer what is wrong with the loan they want. */
export const problemText = (problem: Problem): string => (problem === "passed" ? dayPassedText() : getText(problem));

/** Returns the first thing that is wrong with a wanted loan, or undefined if the bank can be asked for it. */
export function findWantedLoanProblem(
  { amount, date, chosen }: WantedLoan,
  { pledges, most }: LendingOffer,
): Problem | undefined {
  const cap = chosen.length > 0 ? totalLoanLimit(chosen) : most;
  const day = timeOf(date);
  if (!amount) return date ? "b.loan.open.validateAmount" : "b.loan.open.validate";
  if (cap !== undefined && amount > cap) return "b.loan.open.validateAmount1";
  if (isPastDay(date)) return "passed";
  if (chosen.length > 0) return day > Math.min(...chosen.map(endTimeOf)) ? "b.loan.open.maxDate" : undefined;
  if (pledges.length > 0 && day > Math.max(...pledges.map(endTimeOf))) return "b.loan.open.validateDate";
  if (!date) return "b.loan.open.nullChooseSavings";
}

/** Returns the amount that can be borrowed on these deposits, in whole đồng. NaN if one amount can't be read: it then limits nothing. */
export const totalLoanLimit = (pledges: Pledge[]): number =>
  Math.floor(pledges.reduce((sum, { loanExpectedLimit }) => sum + (readMoney(loanExpectedLimit) ?? Number.NaN), 0));

/** Returns the deposits with the earliest end first, each with its end in `savingsEndDateSort`, which the bank gets too. */
export const sortByEarliestEnd = (pledges: Pledge[]): Pledge[] =>
  pledges
    .map((pledge) => ({
      ...pledge,
      savingsEndDateSort: endTimeOf(pledge) ? new Date(endTimeOf(pledge)).toISOString() : undefined,
    }))
    .sort((one, other) => endTimeOf(one) - endTimeOf(other));

/** Returns the deposits with the latest end first. Those that end on the same day keep their order. */
export const sortByLatestEnd = (pledges: Pledge[]): Pledge[] =>
  [...pledges].sort((one, other) => endTimeOf(other) - endTimeOf(one));

const endTimeOf = ({ savingsEndDate }: Pledge) => timeOf(savingsEndDate);

/** Returns a date's time in ms, or NaN if it can't be read. Every comparison with NaN is false. */
const timeOf = (date = "") => Number(readDay(date));

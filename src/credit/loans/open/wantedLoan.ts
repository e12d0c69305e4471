import { parseDate } from "../../../core/dates.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";
import { dayPassedText, isPastDay } from "../../pastDay.ts";
import type { Pledge } from "./functions.ts";

/** The loan that the customer wants. If they have chosen no deposits, the bank chooses some. */
export interface WantedLoan {
  amount: number;
  /** dd/MM/yyyy, or "". */
  repaymentDate: string;
  /** The deposits that the customer has ticked, in that order. */
  chosen: Pledge[];
}

/** The deposits that can secure a loan, and the most that can be borrowed on them. */
export interface Offer {
  pledges: Pledge[];
  /** The most that can be borrowed on all deposits together. Undefined while it isn't known. */
  maxAmount?: number;
}

/** What is wrong with a wanted loan: the key of a text, or "passed" for a date in the past, which has no text in the tables. */
export type Problem = TextKey | "passed";

/** Returns the text that tells the customer what is wrong with the loan they want. */
export const problemText = (problem: Problem): string => (problem === "passed" ? dayPassedText() : getText(problem));

/** Returns the first problem with the loan that the customer wants, or undefined if there is none. `problemText` returns its text. */
export function loanProblem({ amount, repaymentDate, chosen }: WantedLoan, { pledges, maxAmount }: Offer): Problem | undefined {
  const cap = chosen.length > 0 ? totalLoanLimit(chosen) : maxAmount;
  const day = timeOf(repaymentDate);
  if (!amount) return repaymentDate ? "b.loan.open.validateAmount" : "b.loan.open.validate";
  if (cap !== undefined && amount > cap) return "b.loan.open.validateAmount1";
  if (isPastDay(repaymentDate)) return "passed";
  if (chosen.length > 0) return day > Math.min(...chosen.map(endOf)) ? "b.loan.open.maxDate" : undefined;
  if (pledges.length > 0 && day > Math.max(...pledges.map(endOf))) return "b.loan.open.validateDate";
  if (!repaymentDate) return "b.loan.open.nullChooseSavings";
}

/** Returns how much can be borrowed on these deposits, in whole đồng, or NaN if the limit of one of them can't be read. */
export const totalLoanLimit = (pledges: Pledge[]): number =>
  Math.floor(pledges.reduce((sum, { loanExpectedLimit }) => sum + (readMoney(loanExpectedLimit) ?? Number.NaN), 0));

/**
 * Returns copies of the deposits, the earliest end date first. Each copy also has that date in `savingsEndDateSort`, as an ISO date and
 * time such as "2026-12-27T17:00:00.000Z".
 */
export const sortByEarliestEnd = (pledges: Pledge[]): Pledge[] =>
  pledges
    .map((pledge) => ({ ...pledge, savingsEndDateSort: endOf(pledge) ? new Date(endOf(pledge)).toISOString() : undefined }))
    .sort((a, b) => endOf(a) - endOf(b));

/** Returns the deposits, the latest end date first. Those that end on the same day keep their order. */
export const sortByLatestEnd = (pledges: Pledge[]): Pledge[] => [...pledges].sort((a, b) => endOf(b) - endOf(a));

const endOf = ({ savingsEndDate }: Pledge) => timeOf(savingsEndDate);

/** Returns a date's time in ms, or NaN if it can't be read. Every comparison with NaN is false. */
const timeOf = (date = "") => Number(parseDate(date));

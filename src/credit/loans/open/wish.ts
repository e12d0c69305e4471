import { readDay } from "../../../core/dates.ts";
import { readMoney } from "../../../platform/widgets/money.ts";
import type { TextKey } from "../../../texts/keys.ts";
import { getText } from "../../../texts/texts.ts";
import { dayHasPassed, hasPassed } from "../../dueDay.ts";
import type { Pledge } from "./functions.ts";

/** What the customer asks for. Without chosen deposits the bank chooses them. */
export interface Wish {
  amount: number;
  /** The day on which to pay back, dd/MM/yyyy, or nothing. */
  date: string;
  /** In the order in which they were ticked. */
  chosen: Pledge[];
}

/** What the bank offers to lend on. */
export interface Offer {
  pledges: Pledge[];
  /** On all deposits together; nothing while it isn't known. */
  most?: number;
}

/** Why the bank needn't be asked: a text of the tables, or the day has passed, of which they say nothing. */
export type Problem = TextKey | "passed";

export const sayProblem = (problem: Problem): string => (problem === "passed" ? dayHasPassed() : getText(problem));

/** The first there is. */
export function problemWithWish({ amount, date, chosen }: Wish, { pledges, most }: Offer): Problem | undefined {
  const cap = chosen.length > 0 ? sumOf(chosen) : most;
  const day = dayOf(date);
  if (!amount) return date ? "b.loan.open.validateAmount" : "b.loan.open.validate";
  if (cap !== undefined && amount > cap) return "b.loan.open.validateAmount1";
  if (hasPassed(date)) return "passed";
  if (chosen.length > 0) return day > Math.min(...chosen.map(endOf)) ? "b.loan.open.maxDate" : undefined;
  if (pledges.length > 0 && day > Math.max(...pledges.map(endOf))) return "b.loan.open.validateDate";
  if (!date) return "b.loan.open.nullChooseSavings";
}

/** In whole đồng. Not a number when one of them isn't known: then it limits nothing. */
export const sumOf = (pledges: Pledge[]): number =>
  Math.floor(pledges.reduce((sum, { loanExpectedLimit }) => sum + (readMoney(loanExpectedLimit) ?? Number.NaN), 0));

/** The bank gets them back with the moment by which they stand in order. */
export const earliestFirst = (pledges: Pledge[]): Pledge[] =>
  pledges
    .map((pledge) => ({ ...pledge, savingsEndDateSort: endOf(pledge) ? new Date(endOf(pledge)).toISOString() : undefined }))
    .sort((one, other) => endOf(one) - endOf(other));

/** Those that end on the same day keep their order. */
export const latestFirst = (pledges: Pledge[]): Pledge[] => [...pledges].sort((one, other) => endOf(other) - endOf(one));

const endOf = ({ savingsEndDate }: Pledge) => dayOf(savingsEndDate);

/** Not a number when it is none, which is neither before nor after any other. */
const dayOf = (date = "") => Number(readDay(date));

import { padDigits } from "../../core/dates.ts";
import { format, ownValue } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";

/** How often money is transferred into a savings pot. */
export interface Frequency {
  label_item: string;
  /** "WEEK" or "MONTH". `unit` says how many of them. */
  cycle: string;
  unit: string;
}

/** For each term in months, the longer intervals between transfers, also in months. A week and a month are always possible. */
const LONGER_CYCLES: Record<string, string[]> = {
  "03": [],
  "06": ["2"],
  "09": ["3"],
  "15": ["3"],
  ...Object.fromEntries(["12", "18", "24", "36", "48", "60"].map((term) => [term, ["2", "3"]])),
};

/** Returns how often money can be transferred into a savings pot whose term has this many months. Empty for an unknown term. */
export function frequenciesForTerm(months: string): Frequency[] {
  const longer = ownValue(LONGER_CYCLES, padDigits(months, 2));
  if (!longer) return [];
  return [
    { label_item: say("1 tuần", "1 week"), cycle: "WEEK", unit: "1" },
    { label_item: say("1 tháng", "1 month"), cycle: "MONTH", unit: "1" },
    ...longer.map((unit) => ({ label_item: format(say("{0} tháng", "{0} months"), unit), cycle: "MONTH", unit })),
  ];
}

const WEEKDAYS: [code: string, vi: string, en: string][] = [
  ["MON", "Thứ 2", "Monday"],
  ["TUE", "Thứ 3", "Tuesday"],
  ["WED", "Thứ 4", "Wednesday"],
  ["THU", "Thứ 5", "Thursday"],
  ["FRI", "Thứ 6", "Friday"],
  ["SAT", "Thứ 7", "Saturday"],
  ["SUN", "Chủ nhật", "Sunday"],
];

/** A day for regular transfers: its text, and the bank's code. */
export interface TransferDay {
  label_item: string;
  value: string;
}

/** Returns the days on which money can be transferred: Monday to Sunday for "WEEK", 1 to 31 for "MONTH". Other cycles have none. */
export function transferDays(cycle: string): TransferDay[] {
  // The bank spells Sunday differently here
  if (cycle === "WEEK")
    return WEEKDAYS.map(([value, vi, en]) => ({ value, label_item: say(value === "SUN" ? "Chủ Nhật" : vi, en) }));
  if (cycle !== "MONTH") return [];
  return Array.from({ length: 31 }, (_, i) => ({ value: String(i + 1), label_item: String(i + 1) }));
}

/** Returns the day for the bank's code, such as "MON" or "15". */
export const makeTransferDay = (value = ""): TransferDay => ({ value, label_item: weekdayName(value) || value });

/** Returns the day of the week or month on which a pot's current plan transfers money. Its texts are empty without a plan. */
export function currentTransferDay(plan: PlanFields): TransferDay {
  const value = String(plan.partialDate ?? "");
  return { value, label_item: scheduleTexts(plan).day || value };
}

/** Returns the name of a day of the week, or an empty text for a day of the month. */
function weekdayName(day: string | number): string {
  // Some plans hold the name instead of the code
  const [, vi = "", en = ""] = WEEKDAYS.find((names) => names.includes(String(day))) ?? [];
  return say(vi, en);
}

/** Finds a day of the cycle "WEEK" by its name or code, such as "MON", or a day of the cycle "MONTH" by its number. */
export function findTransferDay(cycle = "", day: string | number = ""): TransferDay | undefined {
  const code = WEEKDAYS.find((names) => names.includes(String(day)))?.[0] ?? String(Number(day));
  return transferDays(cycle).find(({ value }) => value === code);
}

/** Returns the message if a plan's frequency doesn't fit a term of this many months, or if its day is missing or wrong. */
export function scheduleProblem(months: string, { partialCycle, partialCycleUnit, partialDate }: PlanFields): string | undefined {
  if (!frequenciesForTerm(months).some(({ cycle, unit }) => cycle === partialCycle && unit === partialCycleUnit))
    return say(
      "Định kỳ gửi tiền không phù hợp với kỳ hạn. Quý khách vui lòng chọn lại",
      "This schedule doesn't fit the term. Please choose another",
    );
  if (!findTransferDay(partialCycle, partialDate))
    return say("Quý khách vui lòng chọn ngày trích chuyển", "Please choose the day of the transfers");
}

/** Returns `frequency` and `day` of regular transfers as texts, such as "every month" and "15". Without a plan, both are empty. */
export function scheduleTexts({ partialCycle, partialCycleUnit = "", partialDate = "" }: PlanFields) {
  if (partialCycle === "WEEK") return { frequency: say("01 tuần/lần", "every week"), day: weekdayName(partialDate) };
  if (partialCycleUnit === "") return { frequency: "", day: "" };
  const text = String(partialCycleUnit) === "1" ? say("01 tháng/lần", "every month") : say("0{0} tháng/lần", "every {0} months");
  return { frequency: format(text, partialCycleUnit), day: partialDate === "" ? "" : padDigits(partialDate, 2) };
}

/** Returns the facts on a plan of regular transfers: how often, how much and on which day. */
export function planFacts(plan: PlanFields): Fact[] {
  const { frequency, day } = scheduleTexts(plan);
  return [
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdeposits"), frequency],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsAmount"), formatAmount(plan.partialAmount)],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsDate"), day],
  ];
}

/**
 * Returns the facts on a pot's current regular transfers, with the labels of the page on which the customer changes them. Without a plan,
 * their values are empty.
 */
export function currentPlanFacts(plan: PlanFields): Fact[] {
  const labels = [
    say("Định kỳ trích chuyển", "Transfer schedule"),
    say("Số tiền trích chuyển định kỳ (đ)", "Regular transfer amount (d)"),
    getText("bankService.savings.TermDeposit.viewinfo.dateparial"),
  ];
  return planFacts(plan).map(([, value], i) => [labels[i], value]);
}

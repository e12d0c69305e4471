import { padDigits } from "../../core/dates.ts";
import { format, ownValue } from "../../core/values.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";

/** How often money is transferred into a savings pot. */
export interface Cycle {
  label_item: string;
  /** "WEEK" or "MONTH", and how many of them. */
  cycle: string;
  unit: string;
}

/** Cycles of several months that each term allows, besides one week and one month. */
const LONGER: Record<string, string[]> = {
  "03": [],
  "06": ["2"],
  "09": ["3"],
  "15": ["3"],
  ...Object.fromEntries(["12", "18", "24", "36", "48", "60"].map((term) => [term, ["2", "3"]])),
};

/** Returns how often money can be transferred into a pot with this term in months. Empty for an unknown term. */
export function cyclesForTerm(term: string): Cycle[] {
  const longer = ownValue(LONGER, padDigits(term, 2));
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

/** A day for the transfers, as the field shows it and as the bank knows it. */
export interface Day {
  label_item: string;
  value: string;
}

/** Returns the days to choose from for transfers each "WEEK" or "MONTH". */
export function daysForCycle(cycle: string): Day[] {
  // The bank spells Sunday differently here
  if (cycle === "WEEK")
    return WEEKDAYS.map(([value, vi, en]) => ({ value, label_item: say(value === "SUN" ? "Chủ Nhật" : vi, en) }));
  if (cycle !== "MONTH") return [];
  return Array.from({ length: 31 }, (_, i) => ({ value: String(i + 1), label_item: String(i + 1) }));
}

/** Returns the transfer day that the bank suggests for a new plan, from its code, such as "MON" or "15". */
export const suggestedDay = (value = ""): Day => ({ value, label_item: weekdayName(value) || value });

/** Returns the transfer day of the plan that a pot has already. */
export function planDay(plan: PlanFields): Day {
  const value = String(plan.partialDate ?? "");
  return { value, label_item: planText(plan).day || value };
}

/** Returns the name of a weekday. Some plans hold the name instead of the code. */
function weekdayName(day: string | number): string {
  const [, vi = "", en = ""] = WEEKDAYS.find((names) => names.includes(String(day))) ?? [];
  return say(vi, en);
}

/** Finds a transfer day by its code, name or number. Undefined if a weekly or monthly cycle has no such day. */
export function findDay(cycle = "", day: string | number = "") {
  const code = WEEKDAYS.find((names) => names.includes(String(day)))?.[0] ?? String(Number(day));
  return daysForCycle(cycle).find(({ value }) => value === code);
}

/** Returns a message if the cycle of a transfer plan doesn't fit the pot's term, or its day doesn't fit the cycle. */
export function planMismatch(term: string, { partialCycle, partialCycleUnit, partialDate }: PlanFields): string | undefined {
  if (!cyclesForTerm(term).some(({ cycle, unit }) => cycle === partialCycle && unit === partialCycleUnit))
    return say(
      "Định kỳ gửi tiền không phù hợp với kỳ hạn. Quý khách vui lòng chọn lại",
      "This schedule doesn't fit the term. Please choose another",
    );
  if (!findDay(partialCycle, partialDate))
    return say("Quý khách vui lòng chọn ngày trích chuyển", "Please choose the day of the transfers");
}

/** Puts a plan of regular transfers into words: how often, and on which day. */
export function planText({ partialCycle, partialCycleUnit = "", partialDate = "" }: PlanFields): { cycle: string; day: string } {
  if (partialCycle === "WEEK") return { cycle: say("01 tuần/lần", "every week"), day: weekdayName(partialDate) };
  if (partialCycleUnit === "") return { cycle: "", day: "" };
  const months =
    String(partialCycleUnit) === "1" ? say("01 tháng/lần", "every month") : say("0{0} tháng/lần", "every {0} months");
  return { cycle: format(months, partialCycleUnit), day: partialDate === "" ? "" : padDigits(partialDate, 2) };
}

/** Returns the rows for a plan of regular transfers: how often, how much and on which day. */
export function planRows(plan: PlanFields): Fact[] {
  const { cycle, day } = planText(plan);
  return [
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdeposits"), cycle],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsAmount"), formatAmount(plan.partialAmount)],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsDate"), day],
  ];
}

/** Returns how often, how much and on which day a pot's plan transfers money, with the labels of the page that changes it. */
export function currentPlanRows(plan: PlanFields): Fact[] {
  const labels = [
    say("Định kỳ trích chuyển", "Transfer schedule"),
    say("Số tiền trích chuyển định kỳ (đ)", "Regular transfer amount (d)"),
    getText("bankService.savings.TermDeposit.viewinfo.dateparial"),
  ];
  return planRows(plan).map(([, value], i) => [labels[i], value]);
}

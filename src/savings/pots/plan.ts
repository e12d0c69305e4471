import { padDigits } from "../../core/dates.ts";
import { entryOf, format } from "../../core/values.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { PlanFields } from "../functions.ts";

/** How often money comes into a pot by itself. */
export interface Cycle {
  label_item: string;
  /** "WEEK" or "MONTH", and how many of them. */
  cycle: string;
  unit: string;
}

/** What a term allows: always a week and a month, a longer one where the term can be divided by it. */
const LONGER: Record<string, string[]> = {
  "03": [],
  "06": ["2"],
  "09": ["3"],
  "15": ["3"],
  ...Object.fromEntries(["12", "18", "24", "36", "48", "60"].map((term) => [term, ["2", "3"]])),
};

/** For a term of so many months. */
export function cyclesOf(term: string): Cycle[] {
  const longer = entryOf(LONGER, padDigits(term, 2));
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

/** A day as a field shows it, and as the bank knows it. */
export interface Day {
  label_item: string;
  value: string;
}

/** The days on which money can come, as they are offered: there the bank writes Sunday in its own way. */
export function daysOf(cycle: string): Day[] {
  if (cycle === "WEEK")
    return WEEKDAYS.map(([value, vi, en]) => ({ value, label_item: say(value === "SUN" ? "Chủ Nhật" : vi, en) }));
  if (cycle !== "MONTH") return [];
  return Array.from({ length: 31 }, (_, i) => ({ value: String(i + 1), label_item: String(i + 1) }));
}

/** The day that the bank begins a new plan with. */
export const usualDay = (value = ""): Day => ({ value, label_item: weekdayName(value) || value });

/** The day of the plan that a pot has. */
export function ownDay(plan: PlanFields): Day {
  const value = String(plan.partialDate ?? "");
  return { value, label_item: planText(plan).day || value };
}

/** Some plans hold the name of the day in place of its code. */
function weekdayName(day: string | number): string {
  const [, vi = "", en = ""] = WEEKDAYS.find((names) => names.includes(String(day))) ?? [];
  return say(vi, en);
}

/** The day that a plan holds, among those of its cycle: by its code, its name, or its number with or without a zero. */
export function findDay(cycle = "", day: string | number = "") {
  const code = WEEKDAYS.find((names) => names.includes(String(day)))?.[0] ?? String(Number(day));
  return daysOf(cycle).find(({ value }) => value === code);
}

/** Why no money would ever come by a plan: its cycle has to fit the pot's term, and its day the cycle. */
export function planFault(term: string, { partialCycle, partialCycleUnit, partialDate }: PlanFields): string | undefined {
  if (!cyclesOf(term).some(({ cycle, unit }) => cycle === partialCycle && unit === partialCycleUnit))
    return say(
      "Định kỳ gửi tiền không phù hợp với kỳ hạn. Quý khách vui lòng chọn lại",
      "This schedule doesn't fit the term. Please choose another",
    );
  if (!findDay(partialCycle, partialDate))
    return say("Quý khách vui lòng chọn ngày trích chuyển", "Please choose the day of the transfers");
}

/** A plan in words: how often, and on which day. */
export function planText({ partialCycle, partialCycleUnit = "", partialDate = "" }: PlanFields): { cycle: string; day: string } {
  if (partialCycle === "WEEK") return { cycle: say("01 tuần/lần", "every week"), day: weekdayName(partialDate) };
  if (partialCycleUnit === "") return { cycle: "", day: "" };
  const months =
    String(partialCycleUnit) === "1" ? say("01 tháng/lần", "every month") : say("0{0} tháng/lần", "every {0} months");
  return { cycle: format(months, partialCycleUnit), day: partialDate === "" ? "" : padDigits(partialDate, 2) };
}

/** A plan in the details of a pot. */
export function planRows(plan: PlanFields): Fact[] {
  const { cycle, day } = planText(plan);
  return [
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdeposits"), cycle],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsAmount"), plainMoney(plan.partialAmount)],
    [getText("bankService.savings.TermDeposit.viewinfo.periodicdepositsDate"), day],
  ];
}

/** The same where the customer is about to change it. */
export function transferRows(plan: PlanFields): Fact[] {
  const labels = [
    say("Định kỳ trích chuyển", "Transfer schedule"),
    say("Số tiền trích chuyển định kỳ (đ)", "Regular transfer amount (d)"),
    getText("bankService.savings.TermDeposit.viewinfo.dateparial"),
  ];
  return planRows(plan).map(([, value], i) => [labels[i], value]);
}

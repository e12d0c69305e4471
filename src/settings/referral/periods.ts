import { readDay } from "../../core/dates.ts";
import { language } from "../../texts/texts.ts";

/** A period that a report can cover. */
export interface Period {
  code: string;
  vi: string;
  en: string;
  /** Returns the first and the last day. Missing where the customer chooses the days. */
  days?(now: Date): [from: Date, to: Date];
}

const wholeMonth = (now: Date, later: number): [Date, Date] => [
  new Date(now.getFullYear(), now.getMonth() + later, 1),
  new Date(now.getFullYear(), now.getMonth() + later + 1, 0),
];

const daysBefore = (now: Date, days: number) => new Date(now.getFullYear(), now.getMonth(), now.getDate() - days);

export const THIS_MONTH: Period = { code: "THIS_MONTH", vi: "Tháng này", en: "This month", days: (now) => wholeMonth(now, 0) };

export const PERIODS: readonly Period[] = [
  { code: "OPTION", vi: "Tuỳ chỉnh", en: "Other days" },
  THIS_MONTH,
  { code: "LAST_MONTH", vi: "Tháng trước", en: "Last month", days: (now) => wholeMonth(now, -1) },
  { code: "TODAY", vi: "Hôm nay", en: "Today", days: (now) => [now, now] },
  // Up to today, so that what has come in since yesterday counts too
  { code: "YESTERDAY", vi: "Hôm qua", en: "Yesterday", days: (now) => [daysBefore(now, 1), now] },
  { code: "WEEK", vi: "7 ngày qua", en: "The last 7 days", days: (now) => [daysBefore(now, 7), now] },
];

/**
 * Returns the month up to today, which is offered first when the customer chooses the days. A start that the month before lacks, such as 30
 * February, runs over into this month.
 */
export const oneMonthUntil = (now: Date): [Date, Date] => [new Date(now.getFullYear(), now.getMonth() - 1, now.getDate()), now];

/** Returns the weekday of a date that is written dd/MM/yyyy, in the customer's language. */
export const weekdayOf = (day: string): string => WEEKDAYS[readDay(day).getDay()]?.[language()] ?? "";

const WEEKDAYS = [
  { vi: "Chủ Nhật", en: "Sun" },
  { vi: "Thứ hai", en: "Mon" },
  { vi: "Thứ ba", en: "Tue" },
  { vi: "Thứ tư", en: "Wed" },
  { vi: "Thứ năm", en: "Thu" },
  { vi: "Thứ sáu", en: "Fri" },
  { vi: "Thứ bảy", en: "Sat" },
];

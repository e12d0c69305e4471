import { parseDate } from "../../core/dates.ts";
import { language } from "../../texts/texts.ts";

/** A period that the customer can choose for the list of referred friends. */
export interface Period {
  code: string;
  vi: string;
  en: string;
  /** Returns the first and the last day. Missing where the customer chooses the days. */
  days?(now: Date): [from: Date, to: Date];
}

const wholeMonth = (now: Date, monthsLater: number): [Date, Date] => [
  new Date(now.getFullYear(), now.getMonth() + monthsLater, 1),
  new Date(now.getFullYear(), now.getMonth() + monthsLater + 1, 0),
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

/** Returns the first and the last day of the month up to `now`, which are shown until the customer chooses other days. */
export const oneMonthUntil = (now: Date): [Date, Date] => [new Date(now.getFullYear(), now.getMonth() - 1, now.getDate()), now];

/** Returns the weekday of a date that is written dd/MM/yyyy, in the customer's language. */
export const weekdayOf = (day: string): string => WEEKDAYS[parseDate(day).getDay()]?.[language()] ?? "";

const WEEKDAYS = [
  { vi: "Chủ Nhật", en: "Sun" },
  { vi: "Thứ hai", en: "Mon" },
  { vi: "Thứ ba", en: "Tue" },
  { vi: "Thứ tư", en: "Wed" },
  { vi: "Thứ năm", en: "Thu" },
  { vi: "Thứ sáu", en: "Fri" },
  { vi: "Thứ bảy", en: "Sat" },
];

import { formatDate, getDateBefore, stringToDate } from "../../core/dates.ts";
import type { TextKey } from "../../texts/keys.ts";

/** What a statement may cover. */
export interface Period {
  text: TextKey;
  /** The latest so many transactions. */
  latest?: string;
  /** All transactions of so many days. Without either, the customer chooses the days. */
  days?: number;
}

export const PERIODS: readonly [Period, ...Period[]] = [
  { text: "qa.5TransHere", latest: "5" },
  { text: "qa.10TransHere", latest: "10" },
  { text: "b.qs.1Week", days: 7 },
  { text: "b.qs.1Mounth", days: 30 },
  { text: "b.qs.selectTime" },
];

export const isChosen = ({ latest, days }: Period): boolean => !latest && !days;

export interface Range {
  recordNumber: string;
  fromDate: string;
  toDate: string;
}

const MOST_DAYS = 31;
const DAY = 86_400_000;

/** What the bank is asked for, or the text that says what is wrong with the chosen days. */
export function rangeOf(period: Period, from: string, to: string): Range | TextKey {
  if (period.latest) return { recordNumber: period.latest, fromDate: "", toDate: "" };
  if (period.days) return { recordNumber: "", fromDate: shortDay(getDateBefore(period.days)), toDate: shortDay(new Date()) };
  const [start, end] = [from, to].map((day) => stringToDate(day, "dd/MM/yyyy", "/"));
  // Not a number while one of them is missing. A change of the clock makes a day longer or shorter
  const days = Math.round((Number(end || Number.NaN) - Number(start || Number.NaN)) / DAY);
  if (days > MOST_DAYS) return "bankService.time.thoiGianKhongHopLe1";
  if (days < 0) return "bankService.time.thoiGianKhongHopLe2";
  if (!isDay(start)) return "bankService.time.chuaNhapNgayBatDau";
  if (!isDay(end)) return "bankService.time.chuaNhapNgayKetThuc";
  return { recordNumber: "", fromDate: formatDate(start, "dd/MM/yyyy"), toDate: formatDate(end, "dd/MM/yyyy") };
}

/** The back end takes these days without a leading zero. */
const shortDay = (date: Date) => formatDate(date, "dd/MM/yyyy").replace(/^0/, "");

const isDay = (date: Date | "" | undefined) => date && !Number.isNaN(date.getTime());

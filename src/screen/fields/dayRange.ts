import { formatDay, parseDate } from "../../core/dates.ts";
import type { TextKey } from "../../texts/keys.ts";

const MAX_DAYS = 31;
const DAY = 86_400_000;

/** Returns both dates (dd/MM/yyyy), or an error text's key if one is missing, they aren't in order or are over `maxDays` (31) apart. */
export function checkDateRange(from: string, to: string, maxDays = MAX_DAYS): { from: string; to: string } | TextKey {
  const [start, end] = [parseDate(from), parseDate(to)];
  // The number is NaN while a date is missing. It is rounded, as a day with a clock change is longer or shorter
  const days = Math.round((Number(end) - Number(start)) / DAY);
  if (days > maxDays) return "bankService.time.thoiGianKhongHopLe1";
  if (days < 0) return "bankService.time.thoiGianKhongHopLe2";
  if (!isDay(start)) return "bankService.time.chuaNhapNgayBatDau";
  if (!isDay(end)) return "bankService.time.chuaNhapNgayKetThuc";
  return { from: formatDay(start), to: formatDay(end) };
}

const isDay = (date: Date): boolean => !Number.isNaN(date.getTime());

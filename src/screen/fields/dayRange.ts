import { formatDatePicker, readDay } from "../../core/dates.ts";
import type { TextKey } from "../../texts/keys.ts";

const MAX_DAYS = 31;
const DAY = 86_400_000;

/**
 * Checks the range of days that the customer has chosen. Returns its dates as dd/MM/yyyy, or the key of the text that says what is wrong.
 */
export function checkDays(from: string, to: string, maxDays = MAX_DAYS): { from: string; to: string } | TextKey {
  const [start, end] = [readDay(from), readDay(to)];
  // NaN while a date is missing. Rounded, as a day with a clock change is longer or shorter
  const days = Math.round((Number(end) - Number(start)) / DAY);
  if (days > maxDays) return "bankService.time.thoiGianKhongHopLe1";
  if (days < 0) return "bankService.time.thoiGianKhongHopLe2";
  if (!isDay(start)) return "bankService.time.chuaNhapNgayBatDau";
  if (!isDay(end)) return "bankService.time.chuaNhapNgayKetThuc";
  return { from: formatDatePicker(start), to: formatDatePicker(end) };
}

const isDay = (date: Date): boolean => !Number.isNaN(date.getTime());

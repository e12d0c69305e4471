import { formatDatePicker, readDay } from "../../core/dates.ts";
import type { TextKey } from "../../texts/keys.ts";

const MOST_DAYS = 31;
const DAY = 86_400_000;

/** The days that a customer has chosen (dd/MM/yyyy), or the text that says what is wrong with them. */
export function checkDays(from: string, to: string, most = MOST_DAYS): { from: string; to: string } | TextKey {
  const [start, end] = [readDay(from), readDay(to)];
  // Not a number while one of them is missing. A change of the clock makes a day longer or shorter
  const days = Math.round((Number(end) - Number(start)) / DAY);
  if (days > most) return "bankService.time.thoiGianKhongHopLe1";
  if (days < 0) return "bankService.time.thoiGianKhongHopLe2";
  if (!isDay(start)) return "bankService.time.chuaNhapNgayBatDau";
  if (!isDay(end)) return "bankService.time.chuaNhapNgayKetThuc";
  return { from: formatDatePicker(start), to: formatDatePicker(end) };
}

const isDay = (date: Date): boolean => !Number.isNaN(date.getTime());

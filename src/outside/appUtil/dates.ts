import { dayOfParts, formatDate } from "../../core/dates.ts";
import { log } from "../../core/log.ts";
import { isString } from "../../core/values.ts";

/** A date, its milliseconds, or a text that the browser reads as a date. A day-first text goes through `stringToDate`. */
type DateLike = Date | number | string | null | undefined;

export const toDayDateFormat = (date: DateLike): string => (date ? formatDate(new Date(date), "dd/MM/yyyy") : "");
export const toDayDateFormat2 = (date: DateLike): string => (date ? formatDate(new Date(date), "yyyy-MM-dd") : "");

/** Local midnight of the day that a text names, whose order is such as "dd/MM/yyyy". */
export function stringToDate(text: unknown, order: unknown, delimiter: string): Date | "" {
  if (isString(text) && isString(order)) return dayOfParts(splitDate(text, order, delimiter));
  log("stringToDate has error: ", "the date or its format is no text");
  return "";
}

/** The parts of a date text, day first, the month without its leading zero. */
export function formatDateString(text: unknown, order: unknown, delimiter: string): string {
  if (!isString(text) || !isString(order)) return "";
  const [day, month = "", year] = splitDate(text, order, delimiter);
  return day && month && year ? `${day}/${Number.parseInt(month, 10)}/${year}` : "";
}

/** Day, month and year of a date text, in whatever order it has them. */
function splitDate(text: string, order: string, delimiter: string): string[] {
  const places = order.toLowerCase().split(delimiter);
  const parts = text.split(delimiter);
  return ["dd", "mm", "yyyy"].map((name) => parts[places.indexOf(name)] ?? "");
}

/** Compares calendar days: 1 when the first is later, -1 when it is earlier. An empty date means today. */
export function compareDate(first: DateLike, second: DateLike): 1 | 0 | -1 {
  const day = (date: DateLike) => Date.parse(toDayDateFormat2(date || new Date()));
  const difference = day(first) - day(second);
  log("compareDate: ", difference);
  if (difference > 0) return 1;
  return difference < 0 ? -1 : 0;
}

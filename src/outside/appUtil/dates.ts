import { formatDate, makeDate } from "../../core/dates.ts";
import { log } from "../../core/log.ts";
import { isString } from "../../core/values.ts";

/** A date, its time in ms, or a text that the browser can read as a date. Pass a text such as "25/12/2026" through `stringToDate` first. */
type DateLike = Date | number | string | null | undefined;

/** Returns a date as dd/MM/yyyy, or "" without one. */
export const toDayDateFormat = (date: DateLike): string => (date ? formatDate(new Date(date), "dd/MM/yyyy") : "");
/** Returns a date as yyyy-MM-dd, or "" without one. */
export const toDayDateFormat2 = (date: DateLike): string => (date ? formatDate(new Date(date), "yyyy-MM-dd") : "");

/** Reads a date from a text, as local midnight. `pattern` is the text's format, such as "dd/MM/yyyy". Returns "" if either isn't a text. */
export function stringToDate(text: unknown, pattern: unknown, delimiter: string): Date | "" {
  if (isString(text) && isString(pattern)) return makeDate(splitDate(text, pattern, delimiter));
  log("stringToDate has error: ", "the date or its format is no text");
  return "";
}

/** Returns a date text as day/month/year, the month without its leading zero, or "" if a part is missing. */
export function formatDateString(text: unknown, pattern: unknown, delimiter: string): string {
  if (!isString(text) || !isString(pattern)) return "";
  const [day, month = "", year] = splitDate(text, pattern, delimiter);
  return day && month && year ? `${day}/${Number.parseInt(month, 10)}/${year}` : "";
}

/** Returns day, month and year of a date text in the format `pattern`. */
function splitDate(text: string, pattern: string, delimiter: string): string[] {
  const places = pattern.toLowerCase().split(delimiter);
  const parts = text.split(delimiter);
  return ["dd", "mm", "yyyy"].map((name) => parts[places.indexOf(name)] ?? "");
}

/** Compares two dates by day: 1 if the first is later, -1 if it is earlier, else 0. An empty date means today. */
export function compareDate(first: DateLike, second: DateLike): 1 | 0 | -1 {
  const day = (date: DateLike) => Date.parse(toDayDateFormat2(date || new Date()));
  const difference = day(first) - day(second);
  log("compareDate: ", difference);
  if (difference > 0) return 1;
  return difference < 0 ? -1 : 0;
}

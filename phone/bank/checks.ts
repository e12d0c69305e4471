import { readAnswer } from "../../src/core/answer.ts";
import { formatDatePicker, readDay } from "../../src/core/dates.ts";
import { writeAnswer } from "./answers.ts";
import { type Desk, Refusal } from "./desk.ts";

/** Refuses the request if any of these values is falsy, and names the first: `checkFields(desk, { source: isSource(desk) })`. */
export function checkFields({ say }: Desk, parts: Record<string, unknown>): void {
  const wrong = Object.keys(parts).find((name) => !parts[name]);
  if (wrong) throw new Refusal("ZLV-0400", `${say("Yêu cầu không đúng quy định", "The request isn't as agreed")}: ${wrong}`);
}

/** Compares some fields of a request with what they must be. Returns true or false for each, for `checkFields`. */
export const compareFields = (ask: object, said: object): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(said).map(([name, value]) => [
      name,
      asComparable((ask as Record<string, unknown>)[name]) === asComparable(value),
    ]),
  );

/**
 * True if the app has sent a record or list of the bank's back unchanged. The fields that the request fills in aren't compared.
 */
export const isSameRecord = (returned: unknown, sent: object, ...filled: string[]): boolean =>
  asComparable(returned, filled) === asComparable(writeAnswer(sent), filled);

/** Returns a value as a text to compare: a number is the same as its digits, and a list of one the same as its record. */
function asComparable(value: unknown, without: string[] = []): string {
  const { held } = readAnswer<{ held: unknown }>({ held: value });
  const all = [held].flat().filter((one) => one !== "");
  return JSON.stringify(all, (name, field) => (without.includes(name) ? undefined : field));
}

/** Reads an amount above 0 in digits alone. Anything else gives NaN, so that every comparison with it fails. */
export const parseAmount = (digits: unknown): number => (/^[1-9]\d*$/.test(String(digits)) ? Number(digits) : Number.NaN);

/** Reads a day written as dd/MM/yyyy. Anything else gives an invalid date, so that every comparison with it fails. */
export function parseDay(text = ""): Date {
  const day = readDay(text);
  return formatDatePicker(day) === text ? day : new Date(Number.NaN);
}

/**
 * True if the request's header names one of the customer's sources by its kind and id, and it is the one with this number if one
 * is given.
 */
export const isSource = ({ store, header }: Desk, number?: string): boolean =>
  store.funds.some(
    (one) => one.type === header.sourceType && one.id === header.sourceId && (number ?? one.number) === one.number,
  );

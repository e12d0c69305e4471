import { readAnswer } from "../../src/core/answer.ts";
import { formatDay, parseDate } from "../../src/core/dates.ts";
import { writeAnswer } from "./answers.ts";
import { Refusal, type RequestContext } from "./context.ts";

/** Refuses the request if one of `checks` is falsy, and names it: `checkFields(context, { source: isSourceValid(context) })`. */
export function checkFields({ say }: RequestContext, checks: Record<string, unknown>): void {
  const wrong = Object.keys(checks).find((name) => !checks[name]);
  if (wrong) throw new Refusal("ZLV-0400", `${say("Yêu cầu không đúng quy định", "The request isn't as agreed")}: ${wrong}`);
}

/** Compares fields of a request with the expected ones. Returns for each whether it is equal, as `checkFields` takes it. */
export const compareFields = (request: object, expected: object): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(expected).map(([name, value]) => [
      name,
      asComparable((request as Record<string, unknown>)[name]) === asComparable(value),
    ]),
  );

/** True if the app has returned a record or list as the bank had sent it. Fields named in `ignored` aren't compared. */
export const isSameRecord = (returned: unknown, sent: object, ...ignored: string[]): boolean =>
  asComparable(returned, ignored) === asComparable(writeAnswer(sent), ignored);

/** Returns a value as a text to compare. A number equals its digits, and a list of one record equals that record. */
function asComparable(value: unknown, without: string[] = []): string {
  const { read } = readAnswer<{ read: unknown }>({ read: value });
  const all = [read].flat().filter((item) => item !== "");
  return JSON.stringify(all, (name, field) => (without.includes(name) ? undefined : field));
}

/** Returns the amount in a text of digits. For 0 or anything else, returns NaN: every comparison with that is false. */
export const parseAmount = (digits: unknown): number => (/^[1-9]\d*$/.test(String(digits)) ? Number(digits) : Number.NaN);

/** Returns the day of a text like 31/12/2026. For anything else, returns an invalid date: every comparison with that is false. */
export function parseDay(text = ""): Date {
  const day = parseDate(text);
  return formatDay(day) === text ? day : new Date(Number.NaN);
}

/** True if the request's header names one of the customer's sources by type and id. With `number`, it must be that source's number. */
export const isSourceValid = ({ store, header }: RequestContext, number?: string): boolean =>
  store.sources.some(
    (source) => source.type === header.sourceType && source.id === header.sourceId && (number ?? source.number) === source.number,
  );

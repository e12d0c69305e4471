import { readAnswer } from "../../src/core/answer.ts";
import { formatDatePicker, readDay } from "../../src/core/dates.ts";
import { asSent } from "./answers.ts";
import { type Desk, Refusal } from "./desk.ts";

/** Refuses a request of which not everything is as agreed, and names the first part that isn't. */
export function checkAgreed({ say }: Desk, parts: Record<string, unknown>): void {
  const wrong = Object.keys(parts).find((name) => !parts[name]);
  if (wrong) throw new Refusal("ZLV-0400", `${say("Yêu cầu không đúng quy định", "The request isn't as agreed")}: ${wrong}`);
}

/** Whether a request says all of this in the same words, each part by itself. */
export const repeats = (ask: object, said: object): Record<string, boolean> =>
  Object.fromEntries(
    Object.entries(said).map(([name, value]) => [name, asText((ask as Record<string, unknown>)[name]) === asText(value)]),
  );

/** Whether a record of the bank's, or a list, has come back as the bank has sent it, but for the fields that the request fills. */
export const isWhole = (back: unknown, told: object, ...filled: string[]): boolean =>
  asText(back, filled) === asText(asSent(told), filled);

/** Digits may be a number, and a list of one its bare record. */
function asText(value: unknown, without: string[] = []): string {
  const { held } = readAnswer<{ held: unknown }>({ held: value });
  const all = [held].flat().filter((one) => one !== "");
  return JSON.stringify(all, (name, field) => (without.includes(name) ? undefined : field));
}

/** An amount is more than nothing, in digits alone. Anything else gives NaN, which no comparison lets pass. */
export const amountOf = (digits: unknown): number => (/^[1-9]\d*$/.test(String(digits)) ? Number(digits) : Number.NaN);

/** The day that a text names as dd/MM/yyyy. Any other text gives an invalid one, which no comparison lets pass. */
export function dayOf(text = ""): Date {
  const day = readDay(text);
  return formatDatePicker(day) === text ? day : new Date(Number.NaN);
}

/** Whether the header names the account, by its kind and its id. Without a number, any of the customer's will do. */
export const isSource = ({ store, header }: Desk, number?: string): boolean =>
  store.funds.some(
    (one) => one.type === header.sourceType && one.id === header.sourceId && (number ?? one.number) === one.number,
  );

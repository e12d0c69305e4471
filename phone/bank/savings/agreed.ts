import { readAnswer } from "../../../src/core/answer.ts";
import { formatDatePicker, stringToDate } from "../../../src/core/dates.ts";
import { asSent } from "../answers.ts";
import { type Desk, Refusal } from "../desk.ts";
import { fundOf } from "../funds.ts";

/** Refuses a request that isn't as agreed, and names the first field that is wrong. */
export function checkAgreed(desk: Desk, fields: Record<string, boolean>): void {
  const wrong = Object.keys(fields).find((name) => !fields[name]);
  if (!wrong) return;
  throw new Refusal("SAV-0400", `${desk.say("Yêu cầu không hợp lệ", "This request isn't as agreed")}: ${wrong}`);
}

/** An amount goes in digits alone. */
export const isAmount = (text: unknown): boolean => /^[1-9]\d*$/.test(String(text));

/** The day that a text names as agreed, dd/MM/yyyy. */
export function dayOf(text = ""): Date | undefined {
  const day = stringToDate(text, "dd/MM/yyyy", "/");
  return day && formatDatePicker(day) === text ? day : undefined;
}

/** Whether the header names the account, by its kind and its id. */
export function isSource(
  { sourceType, sourceId }: { sourceType?: string; sourceId?: string },
  number: string,
  desk: Desk,
): boolean {
  const { type, id } = fundOf(desk, number);
  return type === sourceType && id === sourceId;
}

/** Whether a record has come back as it was given, but for the fields that the request changes. */
export function isWhole(record: object, given: object, ...changed: string[]): boolean {
  const was = Object.entries(readAnswer(asSent(given) as object));
  const now = record as Record<string, unknown>;
  return was.every(([name, value]) => changed.includes(name) || isSame(now[name], value));
}

export const isSame = (one: unknown, other: unknown): boolean => JSON.stringify(one) === JSON.stringify(other);

import { readAnswer } from "../../../src/core/answer.ts";
import { formatDatePicker, stringToDate } from "../../../src/core/dates.ts";
import { isEmptyObj } from "../../../src/core/values.ts";
import type { Customer } from "../customers.ts";
import { type Desk, Refusal } from "../desk.ts";
import { fundOf } from "../funds.ts";
import { dayFromToday } from "../savings/interest.ts";

// What a request for credit says, as far as the bank takes it

/** An amount: its digits alone, and more than nothing. */
export function amountOf({ say }: Desk, digits: string): number {
  if (/^[1-9]\d*$/.test(digits)) return Number(digits);
  throw new Refusal("SAV-0193", say("Số tiền không hợp lệ.", "This amount isn't possible."));
}

/** A day on which money is due, dd/MM/yyyy: today at the earliest. */
export function dueDayOf({ say }: Desk, text: string): Date {
  const day = stringToDate(text, "dd/MM/yyyy", "/");
  if (day && formatDatePicker(day) === text && day >= dayFromToday()) return day;
  throw new Refusal("SAV-0194", say("Ngày trả nợ không được trước hôm nay.", "A repayment date can't lie before today."));
}

/** Everybody sees the loans of their own file alone. */
export const mustBeOwnFile = (desk: Desk, cifNo: string): void =>
  mustSayAgain(desk, { cifNo }, { cifNo: fileOf(desk.store.customer) });

/** The number of the customer's file at the bank. */
export const fileOf = ({ userName }: Customer): string => `CIF${userName.slice(-6)}`;

/** The header names the same account as the request. */
export function mustNameSource(desk: Desk, number: string): void {
  const { id, type } = fundOf(desk, number);
  mustSayAgain(desk, desk.header, { sourceId: id, sourceType: type });
}

/** Some money moves between the credit and the wallet alone. */
export function mustBeWallet(desk: Desk, number: string): void {
  if (fundOf(desk, number).type !== "COREPN") throw notOurs(desk);
}

/** Refuses unless all of it has been said before, in the same words. */
export function mustSayAgain(desk: Desk, came: object, said: object): void {
  if (!saysAgain(came, said)) throw notOurs(desk);
}

export const saysAgain = (came: object, said: object): boolean => all(came, said, (now, then) => asText(now) === asText(then));

/** A commit is for what was initiated, as far as it says that once more. */
export function mustRepeat(desk: Desk, commit: object, initiation: object): void {
  const repeated = Object.entries(initiation).filter(([name]) => name !== "header" && name in commit);
  mustSayAgain(desk, commit, Object.fromEntries(repeated));
}

/** A record of the bank's comes back whole. What it says may have changed since. */
export function mustBeWhole(desk: Desk, came: object, said: object): void {
  if (!all(came, said, (now, then) => isEmptyObj(then) || !isEmptyObj(now))) throw notOurs(desk);
}

const all = (came: object, said: object, fits: (now: unknown, then: unknown) => boolean): boolean =>
  Object.entries(said).every(([name, then]) => fits((came as Record<string, unknown>)[name], then));

/** A list of one may come as its bare element, and digits as a number. */
const asText = (value: unknown): string => JSON.stringify([readAnswer<{ value: unknown }>({ value }).value].flat());

export const notOurs = ({ say }: Desk) =>
  new Refusal("ZLV-0400", say("Yêu cầu không khớp với dữ liệu của Ngân hàng.", "This doesn't fit the Bank's records."));

import { logNative } from "../platform/host.ts";
import { moneySign } from "../platform/widgets/money.ts";
import { log } from "./log.ts";
import { format, isEmptyObj, isEmptyStr } from "./values.ts";

type Input = string | null | undefined;

/** Removes all spaces from a text. */
export const clearSpace = (text: Input): string => text?.replaceAll(" ", "") ?? "";

// Phone numbers

/** True for 10 to 12 digits, as phone numbers have. There may be spaces and a leading "+", but no other characters. */
export const hasPhoneLength = (text: Input): boolean => /^\+?\d{10,12}$/.test(clearSpace(text));

/** Returns a phone number as digits only, with a leading 0 in place of the country code 84. */
export function formatPhoneNumber<T extends Input>(text: T): T | string {
  const formatted = text ? text.replace(/\D/g, "").replace(/^84/, "0") : text;
  log("Formatted: ", formatted);
  return formatted;
}

/** The first digits of mobile numbers, without the leading 0. One line per network. */
const MOBILE_PREFIXES = [
  "86 98 97 96 162 163 164 165 166 167 168 169 32 33 34 35 36 37 38 39",
  "91 94 88 123 124 125 127 129 83 84 85 81 82",
  "93 90 89 120 121 122 126 128 70 79 77 76 78",
  "92 188 186 56 58",
  "199 993 994 995 996 997 59",
].flatMap((network) => network.split(" "));

/** True when a number begins with a mobile prefix. Its length isn't checked. */
export function beginsAsMobile(text: Input): boolean {
  if (isEmptyStr(text)) return false;
  const number = formatPhoneNumber(text) ?? "";
  log("Check first number: ", number);
  return MOBILE_PREFIXES.some((prefix) => number.startsWith(prefix.startsWith("0") ? prefix : `0${prefix}`));
}

/** True for a complete mobile number. Refuses those that begin with 05 or 07, and after the country code 84 also with 3. */
export const isMobileNumber = (text: Input): boolean => /^(?:0[389]\d{8}|\+?84(?:[89]\d{8}|[1-9]\d{9}))$/.test(clearSpace(text));

// Other inputs

export const isEmail = (text: Input): boolean =>
  /^[\w-]+(\.[\w-]+)*@([\w-]+\.)*\w[\w-]{0,66}\.[a-z]{2,6}(\.[a-z]{2})?$/i.test(text ?? "");

/** True when a value can be read as a number. The empty text, null and booleans count too. */
export const isNumber = (value: unknown): boolean => !Number.isNaN(Number(value));

/** True when a code has a character that no payment code, phone or account number has. False for an empty one. */
export function hasSpecialCharacter(text: Input): boolean {
  if (!text) {
    logNative("error", "clearSpecialChars: Input undefined");
    return false;
  }
  return /[^\w/. -]/.test(text);
}

let forbidden: readonly string[] = [];

/** Sets the texts that no message may contain from now on. */
export function forbid(texts: readonly string[]): void {
  forbidden = texts;
}

/**
 * True when a text contains an entry of the bank's list of forbidden texts, or is part of one, as the empty text always is. Expects lower
 * case. A `list` with entries takes the place of the bank's.
 */
export function hasForbiddenText(text: string, list?: readonly string[]): boolean {
  return (list && !isEmptyObj(list) ? list : forbidden).some((entry) => entry.includes(text) || text.includes(entry));
}

/** Returns an amount's label with the currency sign behind it: "Số tiền (đ)". */
export const addCurrency = <T extends Input>(label: T): T | string => (label ? format("{0} ({1})", label, moneySign()) : label);

import { logToNative } from "../platform/host.ts";
import { moneySign } from "../platform/widgets/money.ts";
import { log } from "./log.ts";
import { format, isEmpty, isEmptyText } from "./values.ts";

type Input = string | null | undefined;

export const removeSpaces = (text: Input): string => text?.replaceAll(" ", "") ?? "";

// Phone numbers

/** True for 10 to 12 digits, as phone numbers have, also with spaces or a leading "+". */
export const hasPhoneLength = (text: Input): boolean => /^\+?\d{10,12}$/.test(removeSpaces(text));

/** Returns a phone number as digits, with 0 for the country code: "+84 912 345 678" gives "0912345678". null and undefined stay. */
export function formatPhoneNumber<T extends Input>(text: T): T | string {
  const formatted = text ? text.replace(/\D/g, "").replace(/^84/, "0") : text;
  log("Formatted: ", formatted);
  return formatted;
}

/** Returns a customer's code at a provider without spaces around it. A phone number with "+84" gets the form "0912345678". */
export function tidyCode(typed: string): string {
  const code = typed.trim();
  return code.startsWith("+84") ? formatPhoneNumber(code) : code;
}

/** The first digits of mobile numbers, without the leading 0. One line per network. */
const MOBILE_PREFIXES = [
  "86 98 97 96 162 163 164 165 166 167 168 169 32 33 34 35 36 37 38 39",
  "91 94 88 123 124 125 127 129 83 84 85 81 82",
  "93 90 89 120 121 122 126 128 70 79 77 76 78",
  "92 188 186 52 56 58",
  "199 993 994 995 996 997 59",
  "87",
  "55",
].flatMap((network) => network.split(" "));

/** True when a text begins with the prefix of a mobile network, such as 091 or 8491. Its length isn't checked. */
export function hasMobilePrefix(text: Input): boolean {
  if (isEmptyText(text)) return false;
  const number = formatPhoneNumber(text) ?? "";
  log("Check first number: ", number);
  return MOBILE_PREFIXES.some((prefix) => number.startsWith(prefix.startsWith("0") ? prefix : `0${prefix}`));
}

/** True for a complete mobile number that begins with 0 or the country code 84. After 84, older numbers with one more digit pass, too. */
export const isMobileNumber = (tel: Input): boolean => /^(?:(?:0|\+?84)[35789]\d{8}|\+?84[1-9]\d{9})$/.test(removeSpaces(tel));

// Other inputs

export const isEmail = (text: Input): boolean =>
  /^[\w-]+(\.[\w-]+)*@([\w-]+\.)*\w[\w-]{0,66}\.[a-z]{2,6}(\.[a-z]{2})?$/i.test(text ?? "");

/** True for what `Number()` can convert, so also for "", null and booleans. */
export const isNumber = (value: unknown): boolean => !Number.isNaN(Number(value));

/** True when a text has any character besides unaccented letters, digits, spaces and "-_./". Payment codes have only these. */
export function hasSpecialCharacter(text: Input): boolean {
  if (!text) {
    logToNative("error", "clearSpecialChars: Input undefined");
    return false;
  }
  return /[^\w/. -]/.test(text);
}

let forbidden: readonly string[] = [];

/** Sets the texts that `hasForbiddenText` looks for. An empty one among them would forbid every message. */
export function setForbiddenTexts(texts: readonly string[]): void {
  forbidden = texts;
}

/** True when a text has words that the bank forbids, or is part of them, as "" is. Pass it in lower case. `list` replaces the words. */
export function hasForbiddenText(text: string, list?: readonly string[]): boolean {
  return (list && !isEmpty(list) ? list : forbidden).some((part) => part.includes(text) || text.includes(part));
}

/** Returns an amount's label with the currency sign behind it, as in "Số tiền (đ)". */
export const addCurrency = <T extends Input>(label: T): T | string => (label ? format("{0} ({1})", label, moneySign()) : label);

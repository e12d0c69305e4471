import { logNative } from "../platform/host.ts";
import { moneySign } from "../platform/widgets/money.ts";
import { log } from "./log.ts";
import { format, isEmptyObj, isEmptyStr } from "./values.ts";

type Input = string | null | undefined;

export const clearSpace = (text: Input): string => text?.replaceAll(" ", "") ?? "";

// Phone numbers

/** Whether it is as many digits as any phone number has. */
export const hasPhoneLength = (text: Input): boolean => /^\+?\d{10,12}$/.test(clearSpace(text));

/** Digits only, beginning with 0 in place of the country's 84. */
export function formatPhoneNumber<T extends Input>(text: T): T | string {
  const formatted = text ? text.replace(/\D/g, "").replace(/^84/, "0") : text;
  log("Formatted: ", formatted);
  return formatted;
}

/** How mobile numbers begin, without the leading 0: a line a network. */
const MOBILE_PREFIXES = [
  "86 98 97 96 162 163 164 165 166 167 168 169 32 33 34 35 36 37 38 39",
  "91 94 88 123 124 125 127 129 83 84 85 81 82",
  "93 90 89 120 121 122 126 128 70 79 77 76 78",
  "92 188 186 56 58",
  "199 993 994 995 996 997 59",
].flatMap((network) => network.split(" "));

/** Whether a number begins as a mobile number does. Its length is not looked at. */
export function beginsAsMobile(text: Input): boolean {
  if (isEmptyStr(text)) return false;
  const number = formatPhoneNumber(text) ?? "";
  log("Check first number: ", number);
  return MOBILE_PREFIXES.some((prefix) => number.startsWith(prefix.startsWith("0") ? prefix : `0${prefix}`));
}

/** Whether it is a whole mobile number. Those that begin with 05 and 07 are not taken. */
export const isMobileNumber = (text: Input): boolean => /^(?:0[389]\d{8}|\+?84(?:[89]\d{8}|[1-9]\d{9}))$/.test(clearSpace(text));

// Other inputs

export const isEmail = (text: Input): boolean =>
  /^[\w-]+(\.[\w-]+)*@([\w-]+\.)*\w[\w-]{0,66}\.[a-z]{2,6}(\.[a-z]{2})?$/i.test(text ?? "");

/** The empty text, null and booleans count as numbers too. */
export const isNumber = (value: unknown): boolean => !Number.isNaN(Number(value));

/** Whether a code holds a sign that no payment code, phone or account number has. */
export function checkSpecial(text: Input): boolean {
  if (!text) {
    logNative("error", "clearSpecialChars: Input undefined");
    return false;
  }
  return /[^\w/. -]/.test(text);
}

let forbidden: readonly string[] = [];

/** What no message may contain from now on. */
export function forbid(texts: readonly string[]): void {
  forbidden = texts;
}

/** Whether a text is caught by the bank's list of forbidden texts. Give the text in lower case. */
export function checkPerniciousCode(text: string, list?: readonly string[]): boolean {
  return (list && !isEmptyObj(list) ? list : forbidden).some((entry) => entry.includes(text) || text.includes(entry));
}

/** An amount's label with the currency sign behind it: "Số tiền (đ)". */
export const addCurrency = <T extends Input>(label: T): T | string => (label ? format("{0} ({1})", label, moneySign()) : label);

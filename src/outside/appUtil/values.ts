import { log } from "../../core/log.ts";
import { createEvent, isArray, isEmpty, isNil, isNullish, isObject, isString, isTypeNumber } from "../../core/values.ts";

export const isRegExp = (value: unknown): value is RegExp => value instanceof RegExp;

/** Returns the value, or the default if the value is null or undefined. */
const valueOrDefault = (value: unknown, defaultValue?: unknown): unknown => value ?? defaultValue ?? value;

// `valueOf` is also a method of every object, so the function is declared under another name
export { valueOrDefault as valueOf };

/** Returns the value, or "" if it is null or undefined. */
export const ensureNotNull = (value: unknown): unknown => value ?? "";
/** Returns lists, null and undefined unchanged, and any other value as a list with that one item. */
export const ensureArray = (value: unknown): unknown => (isNullish(value) || isArray(value) ? value : [value]);

// Texts

/** True when a text starts with the prefix. False for an empty prefix or anything that isn't a text. */
export const startsWidth = (text: unknown, prefix: unknown): boolean =>
  isString(text) && isString(prefix) && prefix !== "" && text.startsWith(prefix);
/** True when a text ends with the suffix. False for an empty suffix or anything that isn't a text. */
export const endsWidth = (text: unknown, suffix: unknown): boolean =>
  isString(text) && isString(suffix) && suffix !== "" && text.endsWith(suffix);
export const contains = (text: unknown, part: unknown): boolean => isString(text) && isString(part) && text.includes(part);

export function trim<T>(value: T): T;
export function trim(value: unknown): unknown {
  return isString(value) ? value.trim() : value;
}

export const stripTags = (value?: string | null): string => (value ? value.replace(/<[^>]+>/g, "") : "");

/** Returns the markup if there is a value, else "". */
export const createHtmlNotEmpty = (value: unknown, markup: string): string => (value ? markup : "");

export const startsWith = (text: string, prefix: string): boolean => text.startsWith(prefix);
export const isLink = (value: unknown): boolean => isString(value) && /^(https?|ftp):\/\//.test(value);

export const isMatchRegex = (pattern: unknown, text: unknown): boolean =>
  isRegExp(pattern) && isString(text) && text.search(pattern) >= 0;

/** Returns the first match of a pattern in a text, or the match's group with this index. Returns "" if there is no match. */
export const extractText = (text: unknown, pattern: unknown, index = 0): string =>
  isString(text) && isRegExp(pattern)
    ? (new RegExp(pattern.source, pattern.flags.replace("g", "")).exec(text)?.[index] ?? "")
    : "";

/** Returns all matches of a pattern in a text, or each match's group with this index. Returns [] if the pattern has no flag "g". */
export const matches = (text: unknown, pattern: unknown, index = 0): (string | undefined)[] =>
  isString(text) && isRegExp(pattern) && pattern.global ? Array.from(text.matchAll(pattern), (match) => match[index]) : [];

/** Returns every index at which a part begins in a text. Matches may overlap. */
export const findAllIndexOf = (text: string, part: string): number[] =>
  Array.from({ length: text.length }, (_, at) => at).filter((at) => text.startsWith(part, at));

// Lists and JSON

/** True when a list contains the item, or a text the character. */
export function inArray(list: unknown, item: unknown): boolean {
  if (isNullish(item)) return false;
  return isString(list) ? isString(item) && [...list].includes(item) : isArray(list) && list.includes(item);
}

export const copyArray = <T>(list: readonly T[]): T[] => (isArray(list) ? [...list] : []);

/** Returns a list without duplicates, or [] for null and undefined. Compares and copies the items as JSON. */
export function removeItemDuplicateArray<T>(list?: T[] | null): T[] | undefined {
  if (isEmpty(list)) return [];
  if (isArray(list)) return [...new Set(list.map((item) => JSON.stringify(item)))].map((item) => JSON.parse(item));
  log("Dữ liệu không đúng định dạng");
}

/** Returns the value if it is a number or a text that isn't empty, else the default. */
export const getValueFromJson = <D = undefined>(value: unknown, defaultValue?: D): string | number | D =>
  (isString(value) && value !== "") || isTypeNumber(value) ? value : (defaultValue as D);

/** Returns a bank's answer with "" in place of every nil marker, or null if there is no answer. */
export const removeNil = (answer: unknown): unknown => (answer ? withoutNil(answer) : null);

function withoutNil(value: unknown): unknown {
  if (isNil(value)) return "";
  if (isArray(value)) return value.map(withoutNil);
  return isObject(value) ? Object.fromEntries(Object.entries(value).map(([name, field]) => [name, withoutNil(field)])) : value;
}

export function isJsonString(value: unknown): boolean {
  try {
    JSON.parse(String(value));
    return true;
  } catch {
    return false;
  }
}

// Events and elements

export function fireDocumentEvent(type: string, data?: object): void {
  try {
    document.dispatchEvent(createEvent(type, data));
  } catch (error) {
    console.error("AppUtil.fireDocumentEvent has an exception", error);
  }
}

/** Makes an old web view draw elements again, by adding a class and removing it. */
export function refreshElement(elements: Iterable<Element>): void {
  const mark = `oh-class-${1 + Math.floor(Math.random() * 1000)}`;
  for (const element of elements) {
    element.classList.add(mark);
    element.classList.remove(mark);
  }
}

import { log } from "../../core/log.ts";
import { createEvent, isArray, isEmptyObj, isNil, isNull, isObject, isString, isTypeNumber } from "../../core/values.ts";

export const isRegExp = (value: unknown): value is RegExp => value instanceof RegExp;

const valueOrDefault = (value: unknown, defaultValue?: unknown): unknown => value ?? defaultValue ?? value;

// Its own name is taken in the language
export { valueOrDefault as valueOf };

export const ensureNotNull = (value: unknown): unknown => value ?? "";
export const ensureArray = (value: unknown): unknown => (isNull(value) || isArray(value) ? value : [value]);

// Texts

export const startsWidth = (text: unknown, prefix: unknown): boolean =>
  isString(text) && isString(prefix) && prefix !== "" && text.startsWith(prefix);
export const endsWidth = (text: unknown, suffix: unknown): boolean =>
  isString(text) && isString(suffix) && suffix !== "" && text.endsWith(suffix);
export const contains = (text: unknown, part: unknown): boolean => isString(text) && isString(part) && text.includes(part);

export function trim<T>(value: T): T;
export function trim(value: unknown): unknown {
  return isString(value) ? value.trim() : value;
}

export const stripTags = (value?: string | null): string => (value ? value.replace(/<[^>]+>/g, "") : "");

/** Markup that is there only with a value. */
export const createHtmlNotEmpty = (value: unknown, markup: string): string => (value ? markup : "");

export const startsWith = (text: string, prefix: string): boolean => text.startsWith(prefix);
export const isLink = (value: unknown): boolean => isString(value) && /^(https?|ftp):\/\//.test(value);

export const isMatchRegex = (pattern: unknown, text: unknown): boolean =>
  isRegExp(pattern) && isString(text) && text.search(pattern) >= 0;

export const extractText = (text: unknown, pattern: unknown, index = 0): string =>
  isString(text) && isRegExp(pattern)
    ? (new RegExp(pattern.source, pattern.flags.replace("g", "")).exec(text)?.[index] ?? "")
    : "";

export const matches = (text: unknown, pattern: unknown, index = 0): (string | undefined)[] =>
  isString(text) && isRegExp(pattern) && pattern.global ? Array.from(text.matchAll(pattern), (match) => match[index]) : [];

/** Every place where the part begins; they may overlap. */
export const findAllIndexOf = (text: string, part: string): number[] =>
  Array.from({ length: text.length }, (_, at) => at).filter((at) => text.startsWith(part, at));

// Lists and JSON

export function inArray(list: unknown, item: unknown): boolean {
  if (isNull(item)) return false;
  return isString(list) ? isString(item) && [...list].includes(item) : isArray(list) && list.includes(item);
}

export const copyArray = <T>(list: readonly T[]): T[] => (isArray(list) ? [...list] : []);

/** The list without repeated items, as fresh copies. Items are the same when their JSON texts are. */
export function removeItemDuplicateArray<T>(list?: T[] | null): T[] | undefined {
  if (isEmptyObj(list)) return [];
  if (isArray(list)) return [...new Set(list.map((item) => JSON.stringify(item)))].map((item) => JSON.parse(item));
  log("Dữ liệu không đúng định dạng");
}

/** A non-empty text or a number; the default in place of anything else. */
export const getValueFromJson = <D = undefined>(value: unknown, defaultValue?: D): string | number | D =>
  (isString(value) && value !== "") || isTypeNumber(value) ? value : (defaultValue as D);

/** A reply with the empty text in place of every nil marker; null for an empty reply. */
export const removeNil = (reply: unknown): unknown => (reply ? withoutNil(reply) : null);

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

/** Has an old web view draw elements again. */
export function refreshElement(elements: Iterable<Element>): void {
  const mark = `oh-class-${1 + Math.floor(Math.random() * 1000)}`;
  for (const element of elements) {
    element.classList.add(mark);
    element.classList.remove(mark);
  }
}

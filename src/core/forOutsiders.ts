import { createEvent, isArray, isNull, isRegExp, isString } from "./values.ts";

// What `AppUtil` offers to modules that this app doesn't load. Its own code needs none of it.

export const ensureNotNull = (value: unknown): unknown => value ?? "";
export const ensureArray = (value: unknown): unknown => (isNull(value) || isArray(value) ? value : [value]);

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

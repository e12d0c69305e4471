import { log } from "./log.ts";

// Types of values

export const isNullish = (value: unknown): value is null | undefined => value === null || value === undefined;
export const isString = (value: unknown): value is string => typeof value === "string";
export const isArray = (value: unknown): value is unknown[] => Array.isArray(value);
/** True for records, lists and elements. */
export const isObject = (value: unknown): value is Record<string, unknown> => typeof value === "object" && value !== null;
export const isFunction = (value: unknown): value is (...args: unknown[]) => unknown => typeof value === "function";
export const isDate = (value: unknown): value is Date => value instanceof Date;
export const isTypeNumber = (value: unknown): value is number => typeof value === "number";

/** True for `{nil: "true"}`, a record by which the bank means "no value". */
export const isNil = (value: unknown): boolean => isObject(value) && value.nil === "true";

/** True for null, undefined, "", [], {} and the bank's `{nil: "true"}`. 0, false and " " aren't empty. */
export function isEmpty(value: unknown): boolean {
  if (isNullish(value) || isNil(value)) return true;
  if (isString(value) || isArray(value)) return value.length === 0;
  return isObject(value) && Object.keys(value).length === 0;
}

/** True for null, undefined, "" and the bank's `{nil: "true"}`, but not for [] and {}. */
export const isEmptyText = (value: unknown): boolean => isNullish(value) || value === "" || isNil(value);

/** Returns `table[name]`, or undefined if the table itself has no such key. For names from outside, which may be "constructor". */
export const ownValue = <T>(table: Record<string, T>, name: unknown): T | undefined =>
  Object.hasOwn(table, String(name)) ? table[String(name)] : undefined;

// Texts

/** Fills the placeholders {0}, {1} ... of a text with the arguments. A placeholder without an argument stays. */
export function format(text: string, ...args: unknown[]): string {
  return text.replace(/\{(\d+)\}/g, (placeholder, n) => (Number(n) < args.length ? String(args[Number(n)] ?? "") : placeholder));
}

/** Escapes a text for HTML. Numbers and booleans stay as they are. Returns "" for null, undefined, records and lists. */
export function escapeText<T>(value: T): T extends number | boolean ? T : string {
  if (isTypeNumber(value) || typeof value === "boolean") return value as never;
  return (isString(value) ? value.replace(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign) : "") as never;
}

/** Turns the entities that `escapeText` writes back into their characters. */
export function unescapeText<T>(value: T): T {
  return isString(value) ? (value.replace(/&(?:amp|lt|gt|quot|#0?39);/g, (entity) => SIGNS[entity] ?? entity) as T) : value;
}

const ENTITIES: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;", "'": "&#039;" };
const SIGNS: Record<string, string> = { "&amp;": "&", "&lt;": "<", "&gt;": ">", "&quot;": '"', "&#039;": "'", "&#39;": "'" };

/** Replaces the first occurrence of a part of a text. Returns the text unchanged unless all three are texts. */
export function replaceFirst<T>(text: T, part: unknown, replacement: unknown): T {
  return isString(text) && isString(part) && isString(replacement) ? (text.replace(part, () => replacement) as T) : text;
}

const WITH_MARKS = /[áàảạãăắằẳẵặâấầẩẫậéèẻẽẹêếềểễệíìỉĩịóòỏõọôốồổỗộơớờởỡợúùủũụưứừửữựýỳỷỹỵ]/giu;

/** Replaces Vietnamese letters by plain ones: "Tiền" becomes "Tien". Each pair of spaces becomes one space. Returns "" for null. */
export function removeAccents(value?: string | null): string {
  if (!value) return "";
  const plain = value.replace(WITH_MARKS, (letter) => letter.normalize("NFD").charAt(0));
  return plain.replaceAll("đ", "d").replaceAll("Đ", "D").replace(/ {2}/g, " ");
}

// Lists

/** A list in the bank's answers. A list of one comes as the bare element, an empty one as "". Read it with `toArray`. */
export type OneOrMany<T> = T | T[] | "" | null;

/** Returns a list from the bank's answers as an array. The bank may send a list of one as the bare element, and an empty list as "". */
export function toArray<T>(value: OneOrMany<T> | undefined): T[] {
  if (!value) return [];
  return Array.isArray(value) ? value : [value];
}

// JSON and addresses

/** Parses a JSON text. Returns `defaultValue` for "null", and for anything that isn't a JSON text. */
export function tryParseJSON(text: unknown, defaultValue: unknown = null): unknown {
  try {
    if (isString(text)) return JSON.parse(text) ?? defaultValue;
  } catch {
    log("tryParseJSON: this text is no JSON");
  }
  return defaultValue;
}

/**
 * Parses a query without its "?": "a=1&b=x%20y" gives {a: "1", b: "x y"}. Reserved signs such as "%26" and "%40" stay encoded.
 * Throws if the query is empty, or if a part has no "=" or several.
 */
export function parseQuery(query: string): Record<string, string> {
  return Object.fromEntries(
    query.split("&").map((pair) => {
      const [name, value, more] = pair.split("=");
      if (name === undefined || value === undefined || more !== undefined)
        throw new Error("An address parameter is not name=value");
      return [decodeURI(name), decodeURI(value)];
    }),
  );
}

// Events and time

/** Returns an event with the fields of `data` as its own properties. */
export function createEvent(type: string, data?: object): Event {
  return Object.assign(new Event(type), data);
}

/** Raises an event on the window, with the fields of `data` as the event's own properties. Its listeners run at once. */
export function fireWindowEvent(type: string, data?: object): void {
  try {
    window.dispatchEvent(createEvent(type, data));
  } catch (error) {
    console.error("AppUtil.fireWindowEvent has an exception", error);
  }
}

/** Resolves after so many ms. Negative numbers count as 0, since browsers may take them for weeks. */
export const sleep = (milliseconds: number): Promise<void> => new Promise((done) => setTimeout(done, Math.max(0, milliseconds)));

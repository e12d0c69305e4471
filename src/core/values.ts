import { log } from "./log.ts";

// Types of values

export const isNull = (value: unknown): value is null | undefined => value === null || value === undefined;
export const isString = (value: unknown): value is string => typeof value === "string";
export const isArray = (value: unknown): value is unknown[] => Array.isArray(value);
/** True for records, lists and elements. */
export const isObject = (value: unknown): value is Record<string, unknown> => typeof value === "object" && value !== null;
export const isFunction = (value: unknown): value is (...args: unknown[]) => unknown => typeof value === "function";
export const isDate = (value: unknown): value is Date => value instanceof Date;
export const isTypeNumber = (value: unknown): value is number => typeof value === "number";

/** True for the bank's way to write an empty value: a record whose field `nil` is "true". */
export const isNil = (value: unknown): boolean => isObject(value) && value.nil === "true";

/** True for null, undefined, nil markers, and empty texts, lists or records. 0, false and a text of spaces aren't empty. */
export function isEmptyObj(value: unknown): boolean {
  if (isNull(value) || isNil(value)) return true;
  if (isString(value) || isArray(value)) return value.length === 0;
  return isObject(value) && Object.keys(value).length === 0;
}

/** True for null, undefined, nil markers and the empty text. Empty lists and records don't count. */
export const isEmptyStr = (value: unknown): boolean => isNull(value) || value === "" || isNil(value);

/** Returns the entry of a table, or undefined. For names from outside: unlike `table[name]`, ignores built-in ones like "constructor". */
export const ownValue = <T>(table: Record<string, T>, name: unknown): T | undefined =>
  Object.hasOwn(table, String(name)) ? table[String(name)] : undefined;

// Texts

/** Fills the placeholders {0}, {1} ... of a text. A placeholder without an argument stays. */
export function format(text: string, ...args: unknown[]): string {
  return text.replace(/\{(\d+)\}/g, (placeholder, n) => (Number(n) < args.length ? String(args[Number(n)] ?? "") : placeholder));
}

/** Escapes a text for HTML. Numbers and booleans stay as they are, anything else becomes the empty text. */
export function escapeText<T>(value: T): T extends number | boolean ? T : string;
export function escapeText(value: unknown): unknown {
  if (isTypeNumber(value) || typeof value === "boolean") return value;
  return isString(value) ? value.replace(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign) : "";
}

/** Turns the entities that `escapeText` writes back into their characters. */
export function unEscape<T>(value: T): T;
export function unEscape(value: unknown): unknown {
  return isString(value) ? value.replace(/&(?:amp|lt|gt|quot|#0?39);/g, (entity) => SIGNS[entity] ?? entity) : value;
}

const ENTITIES: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;", "'": "&#039;" };
const SIGNS: Record<string, string> = { "&amp;": "&", "&lt;": "<", "&gt;": ">", "&quot;": '"', "&#039;": "'", "&#39;": "'" };

/** Replaces the first occurrence of a part of a text. Returns the text unchanged unless all three are texts. */
export function replace<T>(text: T, part: unknown, replacement: unknown): T;
export function replace(text: unknown, part: unknown, replacement: unknown): unknown {
  return isString(text) && isString(part) && isString(replacement) ? text.replace(part, () => replacement) : text;
}

const WITH_MARKS = /[áàảạãăắằẳẵặâấầẩẫậéèẻẽẹêếềểễệíìỉĩịóòỏõọôốồổỗộơớờởỡợúùủũụưứừửữựýỳỷỹỵ]/giu;

/** Removes the marks from Vietnamese letters, and one of two spaces, for searches and transfer messages: "Tiền" becomes "Tien". */
export function removeUnicode(value?: string | null): string {
  if (!value) return "";
  const plain = value.replace(WITH_MARKS, (letter) => letter.normalize("NFD").charAt(0));
  return plain.replaceAll("đ", "d").replaceAll("Đ", "D").replace(/ {2}/g, " ");
}

// Lists

/** The type of a list in the bank's answers: a single element comes without its list, an empty list as the empty text. */
export type Many<T> = T | T[] | "" | null;

/** Reads a list from the bank's answers, where a single element may come without its list. Returns [] for none. */
export function toArrayObject<T>(value: Many<T> | undefined): T[] {
  if (!value) return [];
  return Array.isArray(value) ? value : [value];
}

// JSON and addresses

/** Parses a JSON text. Returns `defaultValue` for null and for anything that isn't JSON. */
export function tryParseJSON(text: unknown, defaultValue: unknown = null): unknown {
  try {
    if (isString(text)) return JSON.parse(text) ?? defaultValue;
  } catch {
    log("tryParseJSON: this text is no JSON");
  }
  return defaultValue;
}

/**
 * Reads the parameters of an address ("a=1&b=2"). Throws unless every pair has exactly one "=". Encoded reserved characters stay encoded.
 */
export function urlParamToObject(query: string): Record<string, string> {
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

/** Creates an event that carries the given fields. */
export function createEvent(type: string, data?: object): Event {
  return Object.assign(new Event(type), data);
}

/** Raises an event on the window. Its listeners have run when this returns. */
export function fireWindowEvent(type: string, data?: object): void {
  try {
    window.dispatchEvent(createEvent(type, data));
  } catch (error) {
    console.error("AppUtil.fireWindowEvent has an exception", error);
  }
}

/** Waits for so many ms. Negative values count as 0, since browsers may take them for weeks. */
export const timeout = (milliseconds: number): Promise<void> =>
  new Promise((done) => setTimeout(done, Math.max(0, milliseconds)));

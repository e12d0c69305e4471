import { log } from "./log.ts";

// What a value is

export const isNull = (value: unknown): value is null | undefined => value === null || value === undefined;
export const isString = (value: unknown): value is string => typeof value === "string";
export const isArray = (value: unknown): value is unknown[] => Array.isArray(value);
/** Lists and elements count too. */
export const isObject = (value: unknown): value is Record<string, unknown> => typeof value === "object" && value !== null;
export const isFunction = (value: unknown): value is (...args: unknown[]) => unknown => typeof value === "function";
export const isDate = (value: unknown): value is Date => value instanceof Date;
export const isTypeNumber = (value: unknown): value is number => typeof value === "number";

/** The back end writes an empty value as a record whose field `nil` is "true". */
export const isNil = (value: unknown): boolean => isObject(value) && value.nil === "true";

/** Nothing, an empty text, list or record, or a nil marker. 0, false and a text of spaces are not empty. */
export function isEmptyObj(value: unknown): boolean {
  if (isNull(value) || isNil(value)) return true;
  if (isString(value) || isArray(value)) return value.length === 0;
  return isObject(value) && Object.keys(value).length === 0;
}

/** Nothing, the empty text or a nil marker. An empty list or record is not. */
export const isEmptyStr = (value: unknown): boolean => isNull(value) || value === "" || isNil(value);

/** What a table of the app holds under a name that comes from outside. Every record also knows names like "constructor". */
export const entryOf = <T>(table: Record<string, T>, name: unknown): T | undefined =>
  Object.hasOwn(table, String(name)) ? table[String(name)] : undefined;

// Texts

/** Fills the placeholders {0}, {1} ... of a text. One without an argument stays as it is. */
export function format(text: string, ...args: unknown[]): string {
  return text.replace(/\{(\d+)\}/g, (placeholder, n) => (Number(n) < args.length ? String(args[Number(n)] ?? "") : placeholder));
}

/** Text as markup that shows it. Numbers and booleans pass, anything else gives the empty text. */
export function escapeText<T>(value: T): T extends number | boolean ? T : string;
export function escapeText(value: unknown): unknown {
  if (isTypeNumber(value) || typeof value === "boolean") return value;
  return isString(value) ? value.replace(/[&<>"']/g, (sign) => ENTITIES[sign] ?? sign) : "";
}

/** Turns the entities that `escapeText` writes back into their signs, once. */
export function unEscape<T>(value: T): T;
export function unEscape(value: unknown): unknown {
  return isString(value) ? value.replace(/&(?:amp|lt|gt|quot|#0?39);/g, (entity) => SIGNS[entity] ?? entity) : value;
}

const ENTITIES: Record<string, string> = { "&": "&amp;", "<": "&lt;", ">": "&gt;", '"': "&quot;", "'": "&#039;" };
const SIGNS: Record<string, string> = { "&amp;": "&", "&lt;": "<", "&gt;": ">", "&quot;": '"', "&#039;": "'", "&#39;": "'" };

/** Replaces the first occurrence only. */
export function replace<T>(text: T, part: unknown, replacement: unknown): T;
export function replace(text: unknown, part: unknown, replacement: unknown): unknown {
  return isString(text) && isString(part) && isString(replacement) ? text.replace(part, () => replacement) : text;
}

const WITH_MARKS = /[áàảạãăắằẳẵặâấầẩẫậéèẻẽẹêếềểễệíìỉĩịóòỏõọôốồổỗộơớờởỡợúùủũụưứừửữựýỳỷỹỵ]/giu;

/** Vietnamese without its marks ("Tiền điện" gives "Tien dien"), for searching and for transfer messages. */
export function removeUnicode(value?: string | null): string {
  if (!value) return "";
  const plain = value.replace(WITH_MARKS, (letter) => letter.normalize("NFD").charAt(0));
  return plain.replaceAll("đ", "d").replaceAll("Đ", "D").replace(/ {2}/g, " ");
}

// Lists

/** A list field as the back end sends it: a single element comes bare, an empty list as the empty text. */
export type Many<T> = T | T[] | "" | null;

/** Reads a list field of a reply. */
export function toArrayObject<T>(value: Many<T> | undefined): T[] {
  if (!value) return [];
  return Array.isArray(value) ? value : [value];
}

// JSON and addresses

/** The value of a JSON text; for null and for anything that is no JSON text the default, or null. */
export function tryParseJSON(text: unknown, defaultValue: unknown = null): unknown {
  try {
    if (isString(text)) return JSON.parse(text) ?? defaultValue;
  } catch {
    log("tryParseJSON: this text is no JSON");
  }
  return defaultValue;
}

/** The parameters of an address. Throws unless every pair has exactly one "=". Reserved signs stay encoded. */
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

export function createEvent(type: string, data?: object): Event {
  return Object.assign(new Event(type), data);
}

/** Runs the window's listeners of that type before it returns. */
export function fireWindowEvent(type: string, data?: object): void {
  try {
    window.dispatchEvent(createEvent(type, data));
  } catch (error) {
    console.error("AppUtil.fireWindowEvent has an exception", error);
  }
}

/** For a moment that has passed there is nothing to wait: a browser may take one long past for weeks to come. */
export const timeout = (milliseconds: number): Promise<void> =>
  new Promise((done) => setTimeout(done, Math.max(0, milliseconds)));

import { isArray, isEmptyObj, isEmptyStr, isNil, isObject, isString, isTypeNumber } from "./values.ts";

/**
 * What the back end or native has said, as its type claims it: every value is a text, a truth value, a record or a list of records.
 * On the way here digits may have become a number, and what is empty may be null, an empty record or a nil marker.
 *
 * Nobody has to think of the way back: `asItCame` undoes this for whatever a request carries on.
 */
export const readAnswer = <T extends object>(said: object): T => readRecord(said as Came) as T;

/**
 * A request as it leaves. What the bank has said and nobody has changed since goes back as it came, in its order: 12 as a number, null
 * as null. Only its nil markers are its own: they go back as the empty text.
 */
export function asItCame<T>(request: T): T;
export function asItCame(value: unknown): unknown {
  if (isArray(value)) return value.map(asItCame);
  if (isNil(value)) return "";
  if (!isObject(value)) return value;
  const came = (value as Came)[CAME] ?? {};
  const names = new Set([...Object.keys(came), ...Object.keys(value)].filter((name) => Object.hasOwn(value, name)));
  const field = (name: string) => (Object.hasOwn(came, name) ? unread(value[name], came[name]) : asItCame(value[name]));
  return Object.fromEntries([...names].map((name) => [name, field(name)]));
}

/** A copy that no later change reaches, and that `asItCame` knows as well as the first. */
export function copyOf<T>(value: T): T;
export function copyOf(value: unknown): unknown {
  if (isArray(value)) return value.map(copyOf);
  if (!isObject(value)) return value;
  const copy = { ...value };
  for (const name of Object.keys(copy)) copy[name] = copyOf(copy[name]);
  return copy;
}

/** What a record says: itself without its empty fields. */
export const withoutEmpty = <T extends object>(record: T): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isEmptyStr(value))) as Partial<T>;

/** Under it a record keeps the one that it was read from. A spread takes it along, and neither JSON nor a loop sees it. */
const CAME = Symbol("came");
type Came = Record<string, unknown> & { [CAME]?: Record<string, unknown> };

function readRecord(record: Came): Came {
  let clean = record;
  // A list may have hundreds of rows: this loop and this copy take half the time of others
  for (const name in record) {
    const held = record[name];
    if (isString(held)) continue;
    const field = read(held);
    if (field === held) continue;
    if (clean === record) clean = { ...record, [CAME]: record[CAME] ?? record };
    clean[name] = field;
  }
  return clean;
}

function read(value: unknown): unknown {
  if (isTypeNumber(value)) return String(value);
  if (isArray(value)) return readRows(value.map(read));
  if (isEmptyObj(value)) return "";
  return isObject(value) ? readRecord(value) : value;
}

/** An empty record is none. Among texts, such as the cells of a table's row, an empty one keeps its place. */
const readRows = (rows: unknown[]): unknown[] =>
  rows.some((row) => isString(row) && row !== "") ? rows : rows.filter((row) => row !== "");

function unread(now: unknown, came: unknown): unknown {
  if (now === came || JSON.stringify(now) === JSON.stringify(read(came))) return asItCame(came);
  // A list of one may have come as its bare element
  const isBare = isArray(now) && now.length === 1 && isObject(came) && !isArray(came);
  return asItCame(isBare ? now[0] : now);
}

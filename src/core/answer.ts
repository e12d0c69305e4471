import { isArray, isEmptyStr, isObject, isString, isTypeNumber, removeNil } from "./values.ts";

/**
 * What the back end or native has said, as its type claims it: every value is a text, a truth value, a record or a list of records.
 * On the way here digits may have become a number, and what is empty may be null, an empty record or a nil marker.
 */
export const readAnswer = <T extends object>(said: object): T => readRecord(removeNil(said) as Record<string, unknown>) as T;

/** What a record says: itself without its empty fields. */
export const filledIn = <T extends object>(record: T): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isEmptyStr(value))) as Partial<T>;

function readRecord(record: Record<string, unknown>): Record<string, unknown> {
  let clean = record;
  for (const name of Object.keys(record)) {
    const held = record[name];
    // Most fields are texts, and a list may have hundreds of rows
    if (isString(held)) continue;
    const field = read(held);
    if (field === held) continue;
    if (clean === record) clean = { ...record };
    clean[name] = field;
  }
  return clean;
}

function read(value: unknown): unknown {
  if (isTypeNumber(value)) return String(value);
  if (isArray(value)) return readRows(value.map(read));
  if (!isObject(value)) return value ?? "";
  return Object.keys(value).length > 0 ? readRecord(value) : "";
}

/** An empty record is none. Among texts, such as the cells of a table's row, an empty one keeps its place. */
const readRows = (rows: unknown[]): unknown[] =>
  rows.some((row) => isString(row) && row !== "") ? rows : rows.filter((row) => row !== "");

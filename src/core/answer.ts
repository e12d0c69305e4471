import { isArray, isEmpty, isEmptyText, isNil, isObject, isString, isTypeNumber } from "./values.ts";

/** Returns an answer as its type promises. Numbers become texts. null, {} and {nil: "true"} become "", and lists of records drop them. */
export const readAnswer = <T extends object>(answer: object): T => readRecord(answer as ReadRecord) as T;

/**
 * Returns a request with the values that its records had before `readAnswer`: "12" becomes 12 again. What the app has changed stays. Every
 * request to the bank goes through this automatically, but a record for native doesn't. A single value that was taken from a record stays a
 * text. To send it as it was, take it from the restored record: `restoreBankValues(entry).id`.
 */
export function restoreBankValues<T>(value: T): T {
  if (isArray(value)) return value.map(restoreBankValues) as T;
  if (isNil(value)) return "" as T;
  if (!isObject(value)) return value;
  const original = (value as ReadRecord)[ORIGINAL] ?? {};
  const names = new Set([...Object.keys(original), ...Object.keys(value)].filter((name) => Object.hasOwn(value, name)));
  const field = (name: string) =>
    Object.hasOwn(original, name) ? restoreValue(value[name], original[name]) : restoreBankValues(value[name]);
  return Object.fromEntries([...names].map((name) => [name, field(name)])) as T;
}

/** Returns a deep copy. `restoreBankValues` still finds the bank's original values in it, which `structuredClone` would lose. */
export function deepCopy<T>(value: T): T {
  if (isArray(value)) return value.map(deepCopy) as T;
  if (!isObject(value)) return value;
  const copy: Record<string, unknown> = { ...value };
  for (const name of Object.keys(copy)) copy[name] = deepCopy(copy[name]);
  return copy as T;
}

/** Returns a copy of a record without the fields that are null, undefined or "". */
export const withoutEmptyFields = <T extends object>(record: T): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isEmptyText(value))) as Partial<T>;

/** The key under which a record stores its original from the bank. A spread copies it, but neither JSON nor a loop sees it. */
const ORIGINAL = Symbol("came");
type ReadRecord = Record<string, unknown> & { [ORIGINAL]?: Record<string, unknown> };

function readRecord(record: ReadRecord): ReadRecord {
  let clean = record;
  // Lists may have hundreds of rows, and this loop with this copy takes half the time of others
  for (const name in record) {
    const value = record[name];
    if (isString(value)) continue;
    const field = read(value);
    if (field === value) continue;
    if (clean === record) clean = { ...record, [ORIGINAL]: record[ORIGINAL] ?? record };
    clean[name] = field;
  }
  return clean;
}

function read(value: unknown): unknown {
  if (isTypeNumber(value)) return String(value);
  if (isArray(value)) return readRows(value.map(read));
  if (isEmpty(value)) return "";
  return isObject(value) ? readRecord(value) : value;
}

/** Removes empty records from a list. An empty text among texts keeps its place, as in the cells of a table's row. */
const readRows = (rows: unknown[]): unknown[] =>
  rows.some((row) => isString(row) && row !== "") ? rows : rows.filter((row) => row !== "");

/** Returns a value in its original form if it hasn't changed since it was read. */
function restoreValue(now: unknown, original: unknown): unknown {
  if (now === original || JSON.stringify(now) === JSON.stringify(read(original))) return restoreBankValues(original);
  // The bank may send a list of one as the bare element
  const isBare = isArray(now) && now.length === 1 && isObject(original) && !isArray(original);
  return restoreBankValues(isBare ? now[0] : now);
}

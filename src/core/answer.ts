import { isArray, isEmptyObj, isEmptyStr, isNil, isObject, isString, isTypeNumber } from "./values.ts";

/**
 * Reads an answer of the bank or of native into the form that its type promises: every value is a text, a boolean, a record or a list.
 * Numbers become texts. Null, empty records and nil markers become the empty text, and are left out of a list of records. A request may
 * carry the result as it is: `toBankForm` restores the original values.
 */
export const readAnswer = <T extends object>(answer: object): T => readRecord(answer as ReadRecord) as T;

/**
 * Returns a request in the form in which the bank expects it: values from an earlier answer that the app hasn't changed get their original
 * form and order back, such as 12 as a number and null as null. Nil markers go back as the empty text.
 */
export function toBankForm<T>(request: T): T;
export function toBankForm(value: unknown): unknown {
  if (isArray(value)) return value.map(toBankForm);
  if (isNil(value)) return "";
  if (!isObject(value)) return value;
  const original = (value as ReadRecord)[ORIGINAL] ?? {};
  const names = new Set([...Object.keys(original), ...Object.keys(value)].filter((name) => Object.hasOwn(value, name)));
  const field = (name: string) =>
    Object.hasOwn(original, name) ? restoreValue(value[name], original[name]) : toBankForm(value[name]);
  return Object.fromEntries([...names].map((name) => [name, field(name)]));
}

/** Returns a deep copy of a value. `toBankForm` still restores the original values in it. */
export function copyOf<T>(value: T): T;
export function copyOf(value: unknown): unknown {
  if (isArray(value)) return value.map(copyOf);
  if (!isObject(value)) return value;
  const copy = { ...value };
  for (const name of Object.keys(copy)) copy[name] = copyOf(copy[name]);
  return copy;
}

/** Returns a copy of a record without its empty fields. */
export const withoutEmpty = <T extends object>(record: T): Partial<T> =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => !isEmptyStr(value))) as Partial<T>;

/** The key under which a record keeps the one that it was read from. A spread copies it, but neither JSON nor a loop sees it. */
const ORIGINAL = Symbol("came");
type ReadRecord = Record<string, unknown> & { [ORIGINAL]?: Record<string, unknown> };

function readRecord(record: ReadRecord): ReadRecord {
  let clean = record;
  // Lists may have hundreds of rows, and this loop with this copy takes half the time of others
  for (const name in record) {
    const held = record[name];
    if (isString(held)) continue;
    const field = read(held);
    if (field === held) continue;
    if (clean === record) clean = { ...record, [ORIGINAL]: record[ORIGINAL] ?? record };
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

/** Removes empty records from a list. An empty text among texts keeps its place, as in the cells of a table's row. */
const readRows = (rows: unknown[]): unknown[] =>
  rows.some((row) => isString(row) && row !== "") ? rows : rows.filter((row) => row !== "");

/** Returns a value in its original form if it hasn't changed since it was read. */
function restoreValue(now: unknown, original: unknown): unknown {
  if (now === original || JSON.stringify(now) === JSON.stringify(read(original))) return toBankForm(original);
  // The bank may send a list of one as the bare element
  const isBare = isArray(now) && now.length === 1 && isObject(original) && !isArray(original);
  return toBankForm(isBare ? now[0] : now);
}

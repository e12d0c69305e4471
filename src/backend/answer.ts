import { isArray, isObject, isString, isTypeNumber, removeNil } from "../core/values.ts";

/**
 * What the back end or native has said, as its type claims it: every value is a text, a truth value, a record or a list of records.
 * On the way here digits may have become a number, and what is empty may be null, an empty record or a nil marker.
 */
export function readAnswer<T>(said: unknown): T {
  return read(removeNil(said)) as T;
}

function read(value: unknown): unknown {
  if (isTypeNumber(value)) return String(value);
  if (isArray(value)) return value.map(read).filter((row) => row !== "");
  return isObject(value) ? readRecord(value) : (value ?? "");
}

function readRecord(record: Record<string, unknown>): unknown {
  const names = Object.keys(record);
  let clean = record;
  for (const name of names) {
    const held = record[name];
    // Most fields are texts, and a list may have hundreds of rows
    if (isString(held)) continue;
    const field = read(held);
    if (field === held) continue;
    if (clean === record) clean = { ...record };
    clean[name] = field;
  }
  return names.length > 0 ? clean : "";
}

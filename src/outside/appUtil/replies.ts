import type { Reply } from "../../backend/functions.ts";
import { log } from "../../core/log.ts";
import { isArray, isNull, isObject } from "../../core/values.ts";
import { showRefusalOrBranch } from "../../customer/refusals.ts";

/** Shows a customer without a bank account the way to a branch, any other the text of the refusal. */
export const findNearly = (reply?: Partial<Reply>): void => void (reply && showRefusalOrBranch(reply));

/** A place where a field was found: the record that has it, and the path of names to that record. */
interface Place {
  record: Record<string, unknown>;
  path: string[];
}

/**
 * Returns the value of the first field called `key` anywhere in a record. The one that is nested least is found first. With `within`, its
 * path must contain these names in a row.
 */
export function objGetValue(record: unknown, key: string, defaultValue?: unknown, within?: string[]): unknown {
  const found = isObject(record) ? findPlaces(record, key).find((place) => isWithin(place, within)) : undefined;
  // Only the field's name is logged, as answers may contain a session id
  log("[objGetValue] ", key, found ? "found" : "missing");
  if (!found) return defaultValue;
  const value = found.record[key];
  return isNull(value) && !isNull(defaultValue) ? defaultValue : value;
}

export const getResponse = objGetValue;

/** Sets the field that `objGetValue` would find, or with "ALL" every field called `key`. If there is none of that name, adds it at the top. */
export function objSetValue(record: unknown, key: string, value: unknown, within?: string[] | "ALL"): void {
  if (!isObject(record) || !key) return;
  const found = findPlaces(record, key);
  if (found.length === 0) record[key] = value;
  for (const place of within === "ALL" ? found : found.filter((one) => isWithin(one, within)).slice(0, 1))
    place.record[key] = value;
}

function findPlaces(top: Record<string, unknown>, key: string): Place[] {
  const all: Place[] = [{ record: top, path: [] }];
  for (const { record, path } of all) {
    for (const [name, value] of Object.entries(record)) if (isObject(value)) all.push({ record: value, path: [...path, name] });
  }
  return all.filter(({ record }) => Object.hasOwn(record, key));
}

const isWithin = ({ path }: Place, within: unknown): boolean => !isArray(within) || path.join("->").includes(within.join("->"));

import type { Reply } from "../../backend/functions.ts";
import { log } from "../../core/log.ts";
import { isArray, isNull, isObject } from "../../core/values.ts";
import { explainRefusal } from "../../customer/refusals.ts";

export const findNearly = (reply?: Partial<Reply>): void => void (reply && explainRefusal(reply));

/** Where a field stands: the record that holds it, and the names that lead there. */
interface Place {
  record: Record<string, unknown>;
  path: string[];
}

/** The first field of that name, the shallowest one first. `within` names fields that must lead to it. */
export function objGetValue(record: unknown, key: string, defaultValue?: unknown, within?: string[]): unknown {
  const found = isObject(record) ? places(record, key).find((place) => leads(place, within)) : undefined;
  // Replies may carry a session: only the name goes to the log
  log("[objGetValue] ", key, found ? "found" : "missing");
  if (!found) return defaultValue;
  const value = found.record[key];
  return isNull(value) && !isNull(defaultValue) ? defaultValue : value;
}

export const getResponse = objGetValue;

/** Sets the field that `objGetValue` would find, or each one for "ALL". A name that is nowhere is added at the top. */
export function objSetValue(record: unknown, key: string, value: unknown, within?: string[] | "ALL"): void {
  if (!isObject(record) || !key) return;
  const found = places(record, key);
  if (found.length === 0) record[key] = value;
  for (const place of within === "ALL" ? found : found.filter((one) => leads(one, within)).slice(0, 1)) place.record[key] = value;
}

function places(top: Record<string, unknown>, key: string): Place[] {
  const all: Place[] = [{ record: top, path: [] }];
  for (const { record, path } of all) {
    for (const [name, value] of Object.entries(record)) if (isObject(value)) all.push({ record: value, path: [...path, name] });
  }
  return all.filter(({ record }) => Object.hasOwn(record, key));
}

const leads = ({ path }: Place, within: unknown): boolean => !isArray(within) || path.join("->").includes(within.join("->"));

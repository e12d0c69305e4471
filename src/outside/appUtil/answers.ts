import type { AnyAnswer } from "../../backend/functions.ts";
import { log } from "../../core/log.ts";
import { isArray, isNullish, isObject } from "../../core/values.ts";
import { showRefusalOrBranch } from "../../customer/refusals.ts";

/** Shows the bank's reason for a refusal or, if the customer has no bank account, the page that helps them find a branch. */
export const findNearly = (answer?: Partial<AnyAnswer>): void => void (answer && showRefusalOrBranch(answer));

/** A record that has the field, and the names of the fields that lead to that record. */
interface Match {
  record: Record<string, unknown>;
  path: string[];
}

/** Returns the value of the least nested field `key` below the fields `within`, or `defaultValue` if there is none. */
export function objGetValue(record: unknown, key: string, defaultValue?: unknown, within?: string[]): unknown {
  const found = isObject(record) ? findMatches(record, key).find((match) => isWithin(match, within)) : undefined;
  // Only the field's name is logged, as answers may contain a session id
  log("[objGetValue] ", key, found ? "found" : "missing");
  if (!found) return defaultValue;
  const value = found.record[key];
  return isNullish(value) && !isNullish(defaultValue) ? defaultValue : value;
}

/** Another published name of `objGetValue`. */
export const getResponse = objGetValue;

/** Sets the field that `objGetValue` finds. With "ALL", sets every field called `key`. Adds the field to `record` if it has none. */
export function objSetValue(record: unknown, key: string, value: unknown, within?: string[] | "ALL"): void {
  if (!isObject(record) || !key) return;
  const matches = findMatches(record, key);
  if (matches.length === 0) record[key] = value;
  for (const match of within === "ALL" ? matches : matches.filter((match) => isWithin(match, within)).slice(0, 1))
    match.record[key] = value;
}

function findMatches(top: Record<string, unknown>, key: string): Match[] {
  const all: Match[] = [{ record: top, path: [] }];
  for (const { record, path } of all) {
    for (const [name, value] of Object.entries(record)) if (isObject(value)) all.push({ record: value, path: [...path, name] });
  }
  return all.filter(({ record }) => Object.hasOwn(record, key));
}

const isWithin = ({ path }: Match, within: unknown): boolean => !isArray(within) || path.join("->").includes(within.join("->"));

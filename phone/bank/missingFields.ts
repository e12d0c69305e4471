import type { FunctionName } from "../../src/backend/functions.ts";
import { isNil } from "../../src/core/values.ts";
import { NEEDED_FIELDS, NEEDED_FIELDS_BY_PRODUCT } from "./needs.ts";

/** Returns the first field that a function of the bank needs and the request lacks, or undefined if it has them all. */
export function findMissingField(fn: FunctionName, request: { header: object }): string | undefined {
  const { productCode }: { productCode?: string } = request.header;
  const needs = `${NEEDED_FIELDS[fn]} ${NEEDED_FIELDS_BY_PRODUCT[`${fn} ${productCode}`] ?? ""}`;
  const [header = [], body = []] = needs.split("|").map((names) => names.split(" ").filter(Boolean));
  return header.find((name) => isFieldMissing(request.header, name)) ?? body.find((name) => isFieldMissing(request, name));
}

/** True if a request contains a nil marker. That is the bank's own form of an empty value, which no client may send. */
export const hasNilMarker = (value: unknown): boolean =>
  isNil(value) || (typeof value === "object" && value !== null && Object.values(value).some(hasNilMarker));

function isFieldMissing(record: object, need: string): boolean {
  const isMissing = need.endsWith("?") ? (value: unknown) => value === undefined : isEmpty;
  return valuesAt(record, need.replace("?", "").split(".")).some(isMissing);
}

/** Returns the value at a path of names, in a list. If the path leads through a list, returns the values of all its records. */
function valuesAt(value: unknown, [name, ...rest]: string[]): unknown[] {
  if (name === undefined) return [value];
  if (Array.isArray(value)) return value.flatMap((record) => valuesAt(record, [name, ...rest]));
  return valuesAt((value as Record<string, unknown> | null | undefined)?.[name], rest);
}

const isEmpty = (value: unknown): boolean =>
  value === undefined || value === null || value === "" || (Array.isArray(value) && value.length === 0);

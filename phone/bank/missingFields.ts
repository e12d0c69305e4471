import type { FunctionName } from "../../src/backend/functions.ts";
import { isNil } from "../../src/core/values.ts";
import { NEEDS, PRODUCT_NEEDS } from "./needs.ts";

/** Returns the first field that a function needs and the request lacks, if there is one. */
export function findMissingField(fn: FunctionName, request: { header: object }): string | undefined {
  const { productCode }: { productCode?: string } = request.header;
  const needs = `${NEEDS[fn]} ${PRODUCT_NEEDS[`${fn} ${productCode}`] ?? ""}`;
  const [header = [], body = []] = needs.split("|").map((names) => names.split(" ").filter(Boolean));
  return header.find((name) => isFieldMissing(request.header, name)) ?? body.find((name) => isFieldMissing(request, name));
}

/** True if a request holds a nil marker, the bank's own sign for an empty value. No client of the bank's may send one. */
export const hasNilMarker = (value: unknown): boolean =>
  isNil(value) || (typeof value === "object" && value !== null && Object.values(value).some(hasNilMarker));

function isFieldMissing(record: object, need: string): boolean {
  const isLacking = need.endsWith("?") ? (value: unknown) => value === undefined : isEmpty;
  return valuesAt(record, need.replace("?", "").split(".")).some(isLacking);
}

/** Returns the values at a path of names. In a list it collects them from all records. */
function valuesAt(value: unknown, [name, ...rest]: string[]): unknown[] {
  if (name === undefined) return [value];
  if (Array.isArray(value)) return value.flatMap((one) => valuesAt(one, [name, ...rest]));
  return valuesAt((value as Record<string, unknown> | null | undefined)?.[name], rest);
}

const isEmpty = (value: unknown): boolean =>
  value === undefined || value === null || value === "" || (Array.isArray(value) && value.length === 0);

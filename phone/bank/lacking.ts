import type { FunctionName } from "../../src/backend/functions.ts";
import { isNil } from "../../src/core/values.ts";
import { NEEDS, PRODUCT_NEEDS } from "./needs.ts";

/** The first field that the function needs and the request lacks. */
export function lackingIn(fn: FunctionName, request: { header: object }): string | undefined {
  const { productCode }: { productCode?: string } = request.header;
  const needs = `${NEEDS[fn]} ${PRODUCT_NEEDS[`${fn} ${productCode}`] ?? ""}`;
  const [header = [], body = []] = needs.split("|").map((names) => names.split(" ").filter(Boolean));
  return header.find((name) => lacks(request.header, name)) ?? body.find((name) => lacks(request, name));
}

/** An empty value in the bank's own answers. No client of its sends one. */
export const holdsMarker = (value: unknown): boolean =>
  isNil(value) || (typeof value === "object" && value !== null && Object.values(value).some(holdsMarker));

function lacks(record: object, need: string): boolean {
  const isLacking = need.endsWith("?") ? (value: unknown) => value === undefined : isEmpty;
  return valuesAt(record, need.replace("?", "").split(".")).some(isLacking);
}

/** Of a list, those of all its records. */
function valuesAt(value: unknown, [name, ...rest]: string[]): unknown[] {
  if (name === undefined) return [value];
  if (Array.isArray(value)) return value.flatMap((one) => valuesAt(one, [name, ...rest]));
  return valuesAt((value as Record<string, unknown> | null | undefined)?.[name], rest);
}

const isEmpty = (value: unknown): boolean =>
  value === undefined || value === null || value === "" || (Array.isArray(value) && value.length === 0);

import type { Desk } from "../desk.ts";

type Words = [vi: string, en: string];

/** What a company says to its customers. */
export interface Told {
  description?: Words;
  note?: Words;
  /** What the field for the customer's code says. */
  searchLabel?: Words;
}

/** A company as the bank tells of it in the customer's language. */
export function told<T extends Told>({ say }: Desk, { description, note, searchLabel, ...company }: T) {
  return {
    ...company,
    ...(description && { description: say(...description) }),
    ...(note && { note: say(...note) }),
    ...(searchLabel && { searchLabel: say(...searchLabel) }),
  };
}

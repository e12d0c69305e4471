import type { Desk } from "../desk.ts";

type Words = [vi: string, en: string];

/** A company's texts for its customers, in both languages. */
export interface CompanyTexts {
  description?: Words;
  note?: Words;
  /** The hint in the field for the customer's code. */
  searchLabel?: Words;
}

/** Returns a company's record with its texts in the customer's language. */
export function translateCompany<T extends CompanyTexts>({ say }: Desk, { description, note, searchLabel, ...company }: T) {
  return {
    ...company,
    ...(description && { description: say(...description) }),
    ...(note && { note: say(...note) }),
    ...(searchLabel && { searchLabel: say(...searchLabel) }),
  };
}

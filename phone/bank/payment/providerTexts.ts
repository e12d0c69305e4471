import type { RequestContext } from "../context.ts";

type Words = [vi: string, en: string];

/** A provider's texts for its customers, in both languages. */
export interface ProviderTexts {
  description?: Words;
  note?: Words;
  /** The hint in the field for the customer's code. */
  searchLabel?: Words;
}

/** Returns a provider's record with its texts in the customer's language. */
export function translateProvider<T extends ProviderTexts>(
  { say }: RequestContext,
  { description, note, searchLabel, ...provider }: T,
) {
  return {
    ...provider,
    ...(description && { description: say(...description) }),
    ...(note && { note: say(...note) }),
    ...(searchLabel && { searchLabel: say(...searchLabel) }),
  };
}

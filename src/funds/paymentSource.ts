import type { Visit } from "../backend/visit.ts";
import type { ServiceOptions } from "../core/service.ts";
import type { Source } from "./functions.ts";
import { showSourcePicker } from "./picker.ts";
import { defaultForPayment } from "./sources.ts";

/** Shows what a bill can be paid from, and chooses the source given in the options, else the customer's default. */
export function showPaymentPicker(visit: Visit, page: string, categoryCode: string, options?: ServiceOptions): void {
  showSourcePicker(visit, page, {
    header: { categoryCode },
    first: (sources) => sourceFromOptions(sources, options) ?? defaultForPayment(sources),
    asksAgain: true,
    hidesNativesWords: true,
    none: "_",
  });
}

/** Finds the source that the screen before had chosen. Ids aren't unique: a card may share one with an account. */
function sourceFromOptions(sources: Source[], options: ServiceOptions = {}): Source | undefined {
  const { sourceId, sourceType, sourceNumber } = options;
  if (!sourceId && !sourceNumber) return undefined;
  const isSame = (given: string | undefined, own: string | undefined) => !given || given === own;
  return sources.find(
    (source) =>
      isSame(sourceId, source.sourceId) &&
      isSame(sourceType, source.sourceType) &&
      isSame(sourceNumber, source.sourceObjectNumber),
  );
}

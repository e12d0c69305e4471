import type { Visit } from "../backend/visit.ts";
import type { RouteOptions } from "../core/service.ts";
import type { Source } from "./functions.ts";
import { showSourcePicker } from "./picker.ts";
import { defaultForPayment } from "./sources.ts";

/** Lets the customer choose what a bill is paid from: at first the source of the options, else their default. */
export function showPaymentPicker(visit: Visit, page: string, categoryCode: string, options?: RouteOptions): void {
  showSourcePicker(visit, page, {
    header: { categoryCode },
    first: (sources) => sourceFromOptions(sources, options) ?? defaultForPayment(sources),
    asksAgain: true,
    hidesNativesWords: true,
    none: "_",
  });
}

/** The source that the screen before this one had chosen. Ids aren't unique: a card may share one with an account. */
function sourceFromOptions(sources: Source[], options: RouteOptions = {}): Source | undefined {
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

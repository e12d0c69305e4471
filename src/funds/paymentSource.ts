import type { Visit } from "../backend/visit.ts";
import type { ServiceOptions } from "../core/service.ts";
import type { Source } from "./functions.ts";
import { showSourcePicker } from "./picker.ts";
import { defaultPaymentSource } from "./sources.ts";

/** Shows on the page what a bill can be paid from. Chooses the source that native names in `options`, or else the customer's default. */
export function showBillSourcePicker(visit: Visit, page: string, categoryCode: string, options?: ServiceOptions): void {
  showSourcePicker(visit, page, {
    header: { categoryCode },
    pickFirst: (sources) => sourceFromOptions(sources, options) ?? defaultPaymentSource(sources),
    reloadsBalance: true,
    hidesNativeTexts: true,
    emptyText: "_",
  });
}

/** Finds the source that native has named. Its id isn't enough: a card may have the same id as an account. */
function sourceFromOptions(sources: Source[], options: ServiceOptions = {}): Source | undefined {
  const { sourceId, sourceType, sourceNumber } = options;
  if (!sourceId && !sourceNumber) return undefined;
  const isSame = (wanted: string | undefined, own: string | undefined) => !wanted || wanted === own;
  return sources.find(
    (source) =>
      isSame(sourceId, source.sourceId) &&
      isSame(sourceType, source.sourceType) &&
      isSame(sourceNumber, source.sourceObjectNumber),
  );
}

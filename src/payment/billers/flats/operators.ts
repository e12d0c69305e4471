import { UITYPE } from "../../../core/constants.ts";
import { toArray } from "../../../core/values.ts";
import type { PageFlow } from "../../flow.ts";
import type { Provider } from "../../functions.ts";
import type { Operator } from "./functions.ts";

/**
 * Asks the bank for the companies that run blocks of flats. If that fails, `failed` runs before the customer is told why. It gets the
 * bank's refusal, or nothing if no answer came.
 */
export function fetchOperators(
  { visit, categoryCode }: PageFlow,
  done: (operators: Provider[]) => void,
  failed?: (refusal?: object) => void,
): void {
  visit.ask(
    "getListServicePayment",
    { header: { categoryCode }, categoryCode: "CHUNGCU" },
    { topic: "provider", failed, done: ({ servicePayments }) => done(toArray(servicePayments).map(makeProvider)) },
  );
}

const makeProvider = (operator: Operator): Provider => ({
  ...operator,
  providerCode: operator.productCode,
  providerName: operator.isLeaf === "N" ? operator.merchantName : operator.merchantSiteName,
  description: operator.paymentName,
  uiType: operator.appUIType === "HL" ? UITYPE.HLAPT : UITYPE.OTHERAPT,
});

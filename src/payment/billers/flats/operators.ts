import { UITYPE } from "../../../core/constants.ts";
import { toArrayObject } from "../../../core/values.ts";
import type { PageFlow } from "../../flow.ts";
import type { Provider } from "../../functions.ts";
import type { Operator } from "./functions.ts";

/** Loads the operators of blocks of flats from the bank's own catalogue for them, each with the page that serves it. */
export function fetchOperators(
  { visit, categoryCode }: PageFlow,
  done: (operators: Provider[]) => void,
  failed?: (refusal?: object) => void,
): void {
  visit.ask(
    "getListServicePayment",
    { header: { categoryCode }, categoryCode: "CHUNGCU" },
    { about: "provider", failed, done: ({ servicePayments }) => done(toArrayObject(servicePayments).map(makeProvider)) },
  );
}

const makeProvider = (operator: Operator): Provider => ({
  ...operator,
  providerCode: operator.productCode,
  providerName: operator.isLeaf === "N" ? operator.merchantName : operator.merchantSiteName,
  description: operator.paymentName,
  uiType: operator.appUIType === "HL" ? UITYPE.HLAPT : UITYPE.OTHERAPT,
});

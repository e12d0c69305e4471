import type { RequestFields } from "../../backend/functions.ts";
import { toArray } from "../../core/values.ts";
import type { FailureOptions } from "../../funds/neededData.ts";
import { whenSourceReady } from "../../funds/picker.ts";
import { readPayableAmount } from "../../platform/widgets/money.ts";
import type { DepositForm } from "./depositForm.ts";
import { showMinimumAmount } from "./form.ts";
import { showTerm } from "./terms.ts";

/**
 * Loads a new deposit's terms, rates and smallest amount into `form`. Call it in a `RatesLoader`: `done` has to select a term and call
 * `loaded`. `failureOptions` handle a failure.
 */
export function loadTermOffers(
  form: DepositForm,
  request: RequestFields<"savGetListSavingsInterest">,
  failureOptions: FailureOptions,
  done: () => void,
): void {
  clearTermOffers(form);
  form.visit.load("savGetListSavingsInterest", request, {
    ...failureOptions,
    topic: "rates",
    done({ refId, savingsInterest }) {
      Object.assign(form, { minimumAmount: readPayableAmount(refId), termOffers: toArray(savingsInterest) });
      showMinimumAmount(form);
      done();
    },
  });
  // Keeps the loading indicator on until the rates are loaded
  whenSourceReady(form.product.formPage, () => {});
}

function clearTermOffers(form: DepositForm): void {
  Object.assign(form, { minimumAmount: undefined, termOffers: [], accountClass: "" });
  showTerm(form, undefined);
  showMinimumAmount(form);
}

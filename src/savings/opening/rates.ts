import type { RequestFields } from "../../backend/functions.ts";
import { toArrayObject } from "../../core/values.ts";
import type { LoadHandling } from "../../funds/neededData.ts";
import { whenSourceReady } from "../../funds/picker.ts";
import { readPayableAmount } from "../../platform/widgets/money.ts";
import { showMinimum } from "./form.ts";
import type { Opening } from "./opening.ts";
import { showTerm } from "./terms.ts";

/** Loads the terms and the smallest amount for the chosen source. Until then the form has neither, and no term is selected. */
export function loadRates(
  opening: Opening,
  ask: RequestFields<"savGetListSavingsInterest">,
  handling: LoadHandling,
  loaded: () => void,
): void {
  clearRates(opening);
  opening.visit.load("savGetListSavingsInterest", ask, {
    ...handling,
    about: "rates",
    done({ refId, savingsInterest }) {
      Object.assign(opening, { minimum: readPayableAmount(refId), rates: toArrayObject(savingsInterest) });
      showMinimum(opening);
      loaded();
    },
  });
  // Keeps the loading indicator on until the rates are loaded
  whenSourceReady(opening.product.form, () => {});
}

function clearRates(opening: Opening): void {
  Object.assign(opening, { minimum: undefined, rates: [], accountClass: "" });
  showTerm(opening, undefined);
  showMinimum(opening);
}

import type { Ask } from "../../backend/functions.ts";
import { toArrayObject } from "../../core/values.ts";
import type { LoadHandling } from "../../funds/neededData.ts";
import { whenSourceReady } from "../../funds/picker.ts";
import { payableMoney } from "../../platform/widgets/money.ts";
import { showMinimum } from "./form.ts";
import type { Opening } from "./opening.ts";
import { showTerm } from "./terms.ts";

/**
 * Asks what the bank offers to the account on the page. What it offered before holds no longer. Whatever the customer fills in
 * meanwhile stays.
 */
export function askRates(
  opening: Opening,
  ask: Ask<"savGetListSavingsInterest">,
  otherwise: LoadHandling,
  shown: () => void,
): void {
  withdrawOffer(opening);
  opening.visit.load("savGetListSavingsInterest", ask, {
    ...otherwise,
    about: "rates",
    done({ refId, savingsInterest }) {
      Object.assign(opening, { minimum: payableMoney(refId), rates: toArrayObject(savingsInterest) });
      showMinimum(opening);
      shown();
    },
  });
  // The indicator stays on until it has come
  whenSourceReady(opening.product.form, () => {});
}

function withdrawOffer(opening: Opening): void {
  Object.assign(opening, { minimum: undefined, rates: [], accountClass: "" });
  showTerm(opening, undefined);
  showMinimum(opening);
}

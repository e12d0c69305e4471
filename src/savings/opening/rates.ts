import type { Ask } from "../../backend/functions.ts";
import { toArrayObject } from "../../core/values.ts";
import type { Otherwise } from "../../funds/arrivals.ts";
import { withSource } from "../../funds/picker.ts";
import { payableMoney } from "../../platform/widgets/money.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { setStatusInput } from "../../screen/fields/marks.ts";
import { getText } from "../../texts/texts.ts";
import { fillOpeningForm } from "./form.ts";
import type { Opening } from "./opening.ts";
import { showTerm } from "./terms.ts";

/** Asks what the bank offers to the account on the page, and sets the form up for it. What it offered before holds no longer. */
export function askRates(opening: Opening, ask: Ask<"savGetListSavingsInterest">, otherwise: Otherwise, shown: () => void): void {
  withdrawOffer(opening);
  opening.visit.load("savGetListSavingsInterest", ask, {
    ...otherwise,
    about: "rates",
    done({ refId, savingsInterest }) {
      Object.assign(opening, { minimum: payableMoney(refId), rates: toArrayObject(savingsInterest) });
      fillOpeningForm(opening);
      shown();
    },
  });
  // Nobody is to fill in a form that is about to change
  withSource(opening.product.form, () => {});
}

function withdrawOffer(opening: Opening): void {
  const { form } = opening.product;
  Object.assign(opening, { minimum: undefined, rates: [], accountClass: "" });
  showTerm(opening, undefined);
  setValueElement(`#${form}_minimum`, getText("bankService.savings.TermDeposit.inputAmountPlacehoder"));
  setStatusInput(`#${form}_condition`, "uncheck");
}

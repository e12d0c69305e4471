import type { Ask } from "../../backend/functions.ts";
import { toArrayObject } from "../../core/values.ts";
import { payableMoney } from "../../platform/widgets/money.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { fillForm } from "./form.ts";
import type { Opening } from "./opening.ts";

/** Asks what the bank offers to the account on the page, and sets the form up for it. */
export function askRates(opening: Opening, ask: Ask<"savGetListSavingsInterest">, shown: () => void): void {
  opening.visit.ask("savGetListSavingsInterest", ask, {
    about: "rates",
    done({ refId, savingsInterest }) {
      const minimum = payableMoney(refId);
      if (minimum === undefined) return popUp(getText("mes.service_error"));
      Object.assign(opening, { minimum, rates: toArrayObject(savingsInterest) });
      fillForm(opening);
      shown();
    },
  });
}

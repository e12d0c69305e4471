import type { Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { getText } from "../texts/texts.ts";
import { type ChosenSource, openPicker } from "./picker.ts";
import { defaultForAccount } from "./sources.ts";

export interface AccountQuestion {
  categoryCode: string;
  providerCode?: string;
  /** The number of the account to start from. */
  startWith?: string;
}

/**
 * Lets the customer choose what a savings, loan or wallet service is paid from. `changed` hears of the first account and of
 * each other once its balance is known, and of nothing when there is none. Whoever pays reads the account of the page with
 * `withSource`, at the tap that confirms it.
 */
export function chooseAccount(
  visit: Visit,
  page: string,
  { categoryCode, providerCode = "", startWith }: AccountQuestion,
  changed?: (account: ChosenSource | undefined, failure?: Reply) => void,
): void {
  openPicker(visit, page, {
    header: { categoryCode, providerCode },
    first: (sources) => defaultForAccount(sources, startWith),
    none: getText("auto_payment.sourceNull"),
    changed,
  });
}

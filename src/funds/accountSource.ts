import type { Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { getText } from "../texts/texts.ts";
import { type AskTerms, type ChosenSource, openPicker } from "./picker.ts";
import { defaultForAccount } from "./sources.ts";

export interface AccountQuestion {
  categoryCode: string;
  providerCode?: string;
  /** The number of the account to start from. */
  startWith?: string;
}

/**
 * Lets the customer choose what a savings, loan or wallet service is paid from. `changed` hears of each account as soon as it is
 * chosen, and of nothing when there is none; `askTerms` brings what the service offers to that account. Whoever pays reads the
 * account of the page with `withSource`, at the tap that confirms it.
 */
export function chooseAccount(
  visit: Visit,
  page: string,
  { categoryCode, providerCode = "", startWith }: AccountQuestion,
  changed?: (account: ChosenSource | undefined, failure?: Reply) => void,
  askTerms?: AskTerms,
): void {
  openPicker(visit, page, {
    header: { categoryCode, providerCode },
    first: (sources) => defaultForAccount(sources, startWith),
    firstBalanceWithoutId: true,
    none: getText("auto_payment.sourceNull"),
    changed,
    askTerms,
  });
}

import type { Reply } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { getText } from "../texts/texts.ts";
import { type ChosenSource, showSourcePicker, type TermsLoader } from "./picker.ts";
import { defaultForAccount } from "./sources.ts";

export interface AccountPickerOptions {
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
export function showAccountPicker(
  visit: Visit,
  page: string,
  { categoryCode, providerCode = "", startWith }: AccountPickerOptions,
  changed?: (account: ChosenSource | undefined, failure?: Reply) => void,
  askTerms?: TermsLoader,
): void {
  showSourcePicker(visit, page, {
    header: { categoryCode, providerCode },
    first: (sources) => defaultForAccount(sources, startWith),
    firstBalanceWithoutId: true,
    none: getText("auto_payment.sourceNull"),
    changed,
    askTerms,
  });
}

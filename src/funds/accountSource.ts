import type { AnyAnswer } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { getText } from "../texts/texts.ts";
import { type ChosenSource, type RatesLoader, showSourcePicker } from "./picker.ts";
import { defaultAccount } from "./sources.ts";

export interface AccountPickerOptions {
  categoryCode: string;
  providerCode?: string;
  /** The number of the account to choose at first. */
  startWith?: string;
}

/**
 * Loads the accounts that can pay for a savings, loan or wallet service, and shows them on a loaded page, whose view needs the part
 * "source". Chooses the account with the number `startWith`, or else a primary one. `onChange` runs for each chosen account, even the
 * first, before its balance loads. So does `loadInterestRates`, which has to load the account's rates. Without accounts, `onChange` gets
 * undefined, and perhaps the bank's refusal.
 */
export function showAccountPicker(
  visit: Visit,
  page: string,
  { categoryCode, providerCode = "", startWith }: AccountPickerOptions,
  onChange?: (account: ChosenSource | undefined, refusal?: AnyAnswer) => void,
  loadInterestRates?: RatesLoader,
): void {
  showSourcePicker(visit, page, {
    header: { categoryCode, providerCode },
    pickFirst: (sources) => defaultAccount(sources, startWith),
    firstBalanceWithoutId: true,
    emptyText: getText("auto_payment.sourceNull"),
    onChange,
    loadInterestRates,
  });
}

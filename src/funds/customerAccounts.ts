import type { Visit } from "../backend/visit.ts";
import { toArrayObject } from "../core/values.ts";
import { user } from "../session/user.ts";
import type { CustomerAccount } from "./functions.ts";

export interface CustomerAccountsQuestion {
  categoryCode?: string;
  productCode?: string;
  sourceType?: string;
  providerCode?: string;
}

/** Asks the bank for the customer's wallet accounts, without the closed ones. */
export function askWalletAccounts(
  visit: Visit,
  { categoryCode = "", productCode = "", sourceType = "", providerCode = "" }: CustomerAccountsQuestion,
  done: (accounts: CustomerAccount[]) => void,
): void {
  const header = { categoryCode, productCode, sourceType, providerCode };
  visit.ask(
    "getCustomerAccount",
    { header, customerNo: user().customer.customerNo },
    {
      done: ({ customerAccount }) =>
        done(
          toArrayObject(customerAccount)
            .flatMap(({ account }) => account || [])
            .filter(({ accountStatus }) => accountStatus !== "C"),
        ),
    },
  );
}

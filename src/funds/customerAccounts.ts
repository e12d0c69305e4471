import type { Answer } from "../backend/functions.ts";
import type { Visit } from "../backend/visit.ts";
import { toArray } from "../core/values.ts";
import { user } from "../session/user.ts";
import type { CustomerAccount } from "./functions.ts";

export interface WalletAccountsRequest {
  categoryCode?: string;
  productCode?: string;
  sourceType?: string;
  providerCode?: string;
}

/** Asks the bank for the customer's open wallet accounts, which may be none. The codes go into the request's header. */
export function fetchWalletAccounts(
  visit: Visit,
  { categoryCode = "", productCode = "", sourceType = "", providerCode = "" }: WalletAccountsRequest,
  done: (accounts: CustomerAccount[]) => void,
): void {
  const header = { categoryCode, productCode, sourceType, providerCode };
  visit.ask(
    "getCustomerAccount",
    { header, customerNo: user().customer.customerNo },
    { done: (answer) => done(readOpenAccounts(answer)) },
  );
}

/** Returns the open wallet accounts in the bank's answer, which may be none. */
export const readOpenAccounts = ({ customerAccount }: Answer<"getCustomerAccount">): CustomerAccount[] =>
  toArray(customerAccount)
    .flatMap(({ account }) => account || [])
    .filter(({ accountStatus }) => accountStatus !== "C");

/** Returns the accounts that are marked as primary. A single account is returned even without the mark, as the bank may leave it out. */
export const findPrimaryAccounts = (accounts: CustomerAccount[]): CustomerAccount[] =>
  accounts.length === 1 ? accounts : accounts.filter(({ primaryAccount }) => primaryAccount === "1");

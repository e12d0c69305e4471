import { signedIn } from "../session/prompt.ts";
import * as balances from "./balances.ts";
import * as statement from "./statement.ts";

/** What native, markup and remembered calls reach of the customer's accounts. */
export const names = {
  QueryAvaiable: { startPage: signedIn(balances.openBalances) },
  AccStatement: { startPage: signedIn(statement.openStatement), searchAccountStatement: statement.searchAccountStatement },
};

import * as balances from "./balances.ts";
import * as statement from "./statement.ts";

/** What native, markup and remembered calls reach of the customer's accounts. */
export const names = {
  QueryAvaiable: { startPage: balances.startPage },
  AccStatement: { startPage: statement.startPage, searchAccountStatement: statement.searchAccountStatement },
};

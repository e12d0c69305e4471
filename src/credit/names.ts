import * as balances from "./accounts/balances.ts";
import * as statement from "./accounts/statement.ts";

/** What native, markup and remembered calls reach of loans, overdrafts and accounts. */
export const names = {
  QueryAvaiable: { startPage: balances.startPage },
  AccStatement: { startPage: statement.startPage, searchAccountStatement: statement.searchAccountStatement },
};

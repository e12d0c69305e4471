import { signedIn } from "../session/prompt.ts";
import * as balances from "./balances.ts";
import * as statement from "./statement.ts";

/** The functions of accounts that native, views and calls repeated after a sign-in find by name. */
export const names = {
  QueryAvaiable: { startPage: signedIn(balances.openBalances) },
  AccStatement: { startPage: signedIn(statement.openStatement), searchAccountStatement: statement.searchAccountStatement },
};

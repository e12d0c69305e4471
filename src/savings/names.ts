import { signedIn } from "../session/prompt.ts";
import * as inquiry from "./deposits/inquiry.ts";
import * as termDeposit from "./opening/termDeposit.ts";
import * as change from "./pots/change.ts";
import * as history from "./pots/history.ts";
import * as topUp from "./pots/topUp.ts";
import * as settlement from "./settlement/list.ts";

/** What native, markup and remembered calls reach of savings. */
export const names = {
  SavingsOBJ: { startPage: signedIn(termDeposit.openTermDeposit) },
  QuerySavings: { startPage: signedIn(inquiry.openDeposits) },
  RedeemSavings: { startPage: signedIn(settlement.openDepositsToSettle) },
  AddTopUp: { startPage: signedIn(topUp.openPotsToTopUp) },
  QueryHistory: { startPage: signedIn(history.openPotHistory) },
  ChangePartial: { startPage: signedIn(change.openPotsToChange) },
};

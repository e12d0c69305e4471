import { signedIn } from "../session/prompt.ts";
import * as inquiry from "./deposits/inquiry.ts";
import * as termDeposit from "./opening/termDeposit.ts";
import * as change from "./pots/change.ts";
import * as history from "./pots/history.ts";
import * as topUp from "./pots/topUp.ts";
import * as settlement from "./settlement/list.ts";

/** What native, markup and remembered calls reach of savings. */
export const names = {
  SavingsOBJ: { startPage: signedIn(termDeposit.startPage) },
  QuerySavings: { startPage: signedIn(inquiry.startPage) },
  RedeemSavings: { startPage: signedIn(settlement.startPage) },
  AddTopUp: { startPage: signedIn(topUp.startPage) },
  QueryHistory: { startPage: signedIn(history.startPage) },
  ChangePartial: { startPage: signedIn(change.startPage) },
};

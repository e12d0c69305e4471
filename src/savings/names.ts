import { signedIn } from "../session/prompt.ts";
import * as inquiry from "./deposits/inquiry.ts";
import * as termDeposit from "./opening/termDeposit.ts";
import * as change from "./pots/change.ts";
import * as history from "./pots/history.ts";
import * as topUp from "./pots/topUp.ts";
import * as withdrawal from "./withdrawal/list.ts";

/** The functions of savings that native, views and other features call by name. */
export const names = {
  SavingsOBJ: { startPage: signedIn(termDeposit.openTermDepositForm) },
  QuerySavings: { startPage: signedIn(inquiry.openDepositSearch) },
  RedeemSavings: { startPage: signedIn(withdrawal.openDepositsToWithdraw) },
  AddTopUp: { startPage: signedIn(topUp.openPotsToTopUp) },
  QueryHistory: { startPage: signedIn(history.openPotsForHistory) },
  ChangePartial: { startPage: signedIn(change.openPotsToChangePlan) },
};

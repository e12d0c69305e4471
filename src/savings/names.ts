import * as inquiry from "./deposits/inquiry.ts";
import * as termDeposit from "./opening/termDeposit.ts";
import * as change from "./pots/change.ts";
import * as history from "./pots/history.ts";
import * as topUp from "./pots/topUp.ts";
import * as settlement from "./settlement/list.ts";

/** What native, markup and remembered calls reach of savings. */
export const names = {
  SavingsOBJ: { startPage: termDeposit.startPage },
  QuerySavings: { startPage: inquiry.startPage, openDeposit: inquiry.openDeposit },
  RedeemSavings: { startPage: settlement.startPage },
  AddTopUp: { startPage: topUp.startPage },
  QueryHistory: { startPage: history.startPage },
  ChangePartial: { startPage: change.startPage },
};

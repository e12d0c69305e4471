import * as change from "./books/change.ts";
import * as history from "./books/history.ts";
import * as topUp from "./books/topUp.ts";
import * as inquiry from "./deposits/inquiry.ts";
import * as settlement from "./settlement/list.ts";
import * as termDeposit from "./termDeposit.ts";

/** What native, markup and remembered calls reach of savings. */
export const names = {
  SavingsOBJ: { startPage: termDeposit.startPage },
  QuerySavings: { startPage: inquiry.startPage, openDeposit: inquiry.openDeposit },
  RedeemSavings: { startPage: settlement.startPage },
  AddTopUp: { startPage: topUp.startPage },
  QueryHistory: { startPage: history.startPage },
  ChangePartial: { startPage: change.startPage },
};

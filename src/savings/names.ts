import * as inquiry from "./deposits/inquiry.ts";
import * as settlement from "./settlement/list.ts";
import * as termDeposit from "./termDeposit.ts";

/** What native, markup and remembered calls reach of savings. */
export const names = {
  SavingsOBJ: { startPage: termDeposit.startPage },
  QuerySavings: { startPage: inquiry.startPage },
  RedeemSavings: { startPage: settlement.startPage },
};

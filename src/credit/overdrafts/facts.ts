import { amountIn } from "../../screen/lists/listRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Fact } from "../creditDetail.ts";
import type { Overdraft } from "./functions.ts";

/** What every page says of an overdraft. */
export const overdraftFacts = (overdraft: Overdraft): Fact[] => [
  [getText("loanInfo.name"), overdraft.ovdOwner],
  [getText("loanInfo.account"), overdraft.ovdAccountNo],
  [say("Hạn mức vay (đ)", "Limit (d)"), amountIn(overdraft.ovdLimit)],
  [getText("loanInfo.rate"), overdraft.ovdInterest],
  [getText("loanInfo.info_17"), overdraft.ovdStartDate],
  [getText("loanInfo.info_18"), overdraft.ovdEndDate],
];

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

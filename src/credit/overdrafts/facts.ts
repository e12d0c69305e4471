import { amountIn, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Overdraft } from "./functions.ts";

/** What every page says of an overdraft. */
export const overdraftFacts = (overdraft: Overdraft): Fact[] => [
  [getText("loanInfo.name"), overdraft.ovdOwner],
  [getText("ovdInfo.info_1"), overdraft.ovdAccountNo],
  [getText("ovdInfo.info_2"), amountIn(overdraft.ovdLimit)],
  [getText("ovdInfo.info_3"), overdraft.ovdInterest],
  [getText("ovdInfo.info_8"), overdraft.ovdStartDate],
  [getText("ovdInfo.info_9"), overdraft.ovdEndDate],
];

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

import { amountIn } from "../../screen/lists/listRows.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Fact } from "../creditDetail.ts";
import type { Overdraft } from "./functions.ts";

/** What every page says of an overdraft. */
export const overdraftFacts = (overdraft: Overdraft): Fact[] => [
  [getText("loanInfo.name"), overdraft.ovdOwner],
  [say("Số tài khoản vay", "Overdraft account"), overdraft.ovdAccountNo],
  [say("Hạn mức vay (đ)", "Limit (d)"), amountIn(overdraft.ovdLimit)],
  [say("Lãi suất vay (%/năm)", "Interest (%/year)"), overdraft.ovdInterest],
  [say("Ngày mở khoản vay", "Opened on"), overdraft.ovdStartDate],
  [say("Ngày hết hạn khoản vay", "Overdraft end date"), overdraft.ovdEndDate],
];

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

import { amountIn, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Overdraft } from "./functions.ts";

/** The labels that differ from page to page. */
interface OverdraftLabels {
  owner?: string;
  limit?: string;
  rate?: string;
}

/** What every page says of an overdraft. To the customer it is a loan. */
export const overdraftFacts = (
  overdraft: Overdraft,
  {
    owner = getText("loanInfo.name"),
    limit = say("Hạn mức vay (đ)", "Loan limit (d)"),
    rate = getText("loanInfo.rate"),
  }: OverdraftLabels = {},
): Fact[] => [
  [owner, overdraft.ovdOwner],
  [getText("loanInfo.account"), overdraft.ovdAccountNo],
  [limit, amountIn(overdraft.ovdLimit)],
  [rate, overdraft.ovdInterest],
  [getText("loanInfo.info_17"), overdraft.ovdStartDate],
  [getText("loanInfo.info_18"), overdraft.ovdEndDate],
];

/** What is used of an overdraft may come with a minus sign, which says nothing more. */
export const unsigned = (amount?: string | number): string => String(amount ?? "").replace("-", "");

/** Over them on a receipt. */
export const asFollows = (): string => say("Thông tin khoản vay của Quý khách như sau:", "Your loan is as follows:");

export const overdraftEnds = (): string => say("Ngày hết hạn thấu chi", "Overdraft end date");

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

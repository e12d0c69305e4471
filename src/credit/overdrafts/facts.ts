import { amountOrBlank, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Overdraft } from "./functions.ts";

/** The labels that differ from page to page. */
interface OverdraftLabels {
  owner?: string;
  limit?: string;
  rate?: string;
}

/** Returns the facts that every page shows about an overdraft. In texts for the customer it is called a loan. */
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
  [limit, amountOrBlank(overdraft.ovdLimit)],
  [rate, overdraft.ovdInterest],
  [getText("loanInfo.info_17"), overdraft.ovdStartDate],
  [getText("loanInfo.info_18"), overdraft.ovdEndDate],
];

/** Returns an amount without its minus sign. The used amount of an overdraft may come with one, which has no meaning. */
export const withoutMinusSign = (amount?: string | number): string => String(amount ?? "").replace("-", "");

/** Returns the heading above an overdraft's facts on a receipt. */
export const detailsHeading = (): string => say("Thông tin khoản vay của Quý khách như sau:", "Your loan is as follows:");

export const overdraftEndLabel = (): string => say("Ngày hết hạn thấu chi", "Overdraft end date");

export const leftToDrawLabel = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

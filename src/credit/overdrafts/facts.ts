import { amountOrBlank, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Overdraft } from "./functions.ts";

/** Labels that replace the usual ones on some pages. */
interface OverdraftLabels {
  owner?: string;
  limit?: string;
  rate?: string;
}

/** Returns the main facts about an overdraft: owner, account, limit, rate and dates. The labels call it a loan. */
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

/** Returns an amount without its minus sign. The bank may put one before the used amount of an overdraft, where it means nothing. */
export const withoutMinusSign = (amount?: string | number): string => String(amount ?? "").replace("-", "");

/** Returns the heading above the details of an overdraft on a receipt. */
export const detailsHeading = (): string => say("Thông tin khoản vay của Quý khách như sau:", "Your loan is as follows:");

/** Returns where to check an unknown outcome of an order for a new or higher limit. Such an order changes no balance. */
export const whereToCheckLimit = (): string =>
  say("Quý khách vui lòng xem lại các khoản thấu chi trước khi thử lại.", "Please look at your overdrafts before you try again.");

export const overdraftEndLabel = (): string => say("Ngày hết hạn thấu chi", "Overdraft end date");

export const leftToDrawLabel = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

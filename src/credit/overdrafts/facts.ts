import { amountIn, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Overdraft } from "./functions.ts";

/** What every page says of an overdraft. Some call its limit or its rate otherwise. */
export const overdraftFacts = (
  overdraft: Overdraft,
  { limit = say("Hạn mức vay (đ)", "Limit (d)"), rate = yearlyRate() } = {},
): Fact[] => [
  [getText("loanInfo.name"), overdraft.ovdOwner],
  [accountNumber(), overdraft.ovdAccountNo],
  [limit, amountIn(overdraft.ovdLimit)],
  [rate, overdraft.ovdInterest],
  [say("Ngày mở khoản vay", "Opened on"), overdraft.ovdStartDate],
  [lastDay(), overdraft.ovdEndDate],
];

export const accountNumber = (): string => say("Số tài khoản vay", "Overdraft account number");
export const yearlyRate = (): string => say("Lãi suất vay (%/năm)", "Overdraft interest (%/year)");
export const limitGranted = (): string => say("Số tiền được vay (đ)", "Limit (d)");
export const lastDay = (): string => say("Ngày hết hạn khoản vay", "Overdraft end date");

export const leftToDraw = (): string => say("Số tiền còn được sử dụng (đ)", "Left to draw (d)");

import { getText, say } from "../../texts/texts.ts";
import type { Fact } from "../creditDetail.ts";
import type { Loan } from "./functions.ts";

/** What every page says of the loan. */
export const loanFacts = (loan: Loan): Fact[] => [
  [getText("b.loan.open.accountSaving"), loan.savingsAccountNo],
  [getText("bankService.loan.open.tableth.numberContactLoan"), loan.contactNo],
  [getText("b.loan.open.interestLoan"), loan.interestRate],
  [getText("loanInfo.info_17"), loan.startDate],
  [say("Ngày đáo hạn khoản vay", "Due date of the loan"), loan.expireDate],
];

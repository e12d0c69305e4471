import { isEmpty } from "../../core/values.ts";
import { amountOrBlank, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Loan } from "./functions.ts";

/** Returns the main facts about a loan: deposit, contract, amount owed, rate and dates. */
export const loanFacts = (loan: Loan): Fact[] => [
  [getText("b.loan.open.accountSaving"), loan.savingsAccountNo],
  [getText("bankService.loan.open.tableth.numberContactLoan"), loan.contactNo],
  [getText("bankService.loan.open.tableth.amountLoan"), amountOrBlank(loan.principalOutAmount)],
  [getText("b.loan.open.interestLoan"), loan.interestRate],
  [getText("loanInfo.info_17"), loan.startDate],
  [say("Ngày đáo hạn khoản vay", "Due date of the loan"), loan.expireDate],
];

/** Returns label and amount of the interest that is owed on a loan today. */
export const interestFact = ({ accruedAmount }: Loan, label = getText("loanInfo.info_6")): Fact => [
  label,
  !isEmpty(accruedAmount) && amountOrBlank(accruedAmount),
];

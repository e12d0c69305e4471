import { isEmptyObj } from "../../core/values.ts";
import { amountOrBlank, type Fact } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Loan } from "./functions.ts";

/** Returns the facts that every page shows about a loan. */
export const loanFacts = (loan: Loan): Fact[] => [
  [getText("b.loan.open.accountSaving"), loan.savingsAccountNo],
  [getText("bankService.loan.open.tableth.numberContactLoan"), loan.contactNo],
  [getText("bankService.loan.open.tableth.amountLoan"), amountOrBlank(loan.principalOutAmount)],
  [getText("b.loan.open.interestLoan"), loan.interestRate],
  [getText("loanInfo.info_17"), loan.startDate],
  [say("Ngày đáo hạn khoản vay", "Due date of the loan"), loan.expireDate],
];

/** Returns the interest owed until today, as a fact. A repayment pays it too, so the principal falls by less than the amount paid. */
export const interestFact = ({ accruedAmount }: Loan, label = getText("loanInfo.info_6")): Fact => [
  label,
  !isEmptyObj(accruedAmount) && amountOrBlank(accruedAmount),
];

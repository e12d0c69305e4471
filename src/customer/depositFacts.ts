import { amountOrBlank, type Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit } from "./deposits.ts";
import { depositTermFact, followText, interestPaymentText, maturityText } from "./depositTexts.ts";

// The facts that every page about a deposit shows, whether the customer views, withdraws or pledges it

/** Returns labels and values of a deposit, from its owner to its interest payment. If it `hasRolledOver`, also the current term's start. */
export const mainDepositFacts = (deposit: Deposit, hasRolledOver: boolean): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.owner"), deposit.fullName],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), deposit.accountNo],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amountOrBlank(deposit.tdAmount)],
  depositTermFact(deposit),
  [getText("bankService.savings.TermDeposit.interestRateTitle"), deposit.amt],
  [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.openDate],
  [getText("bankService.savings.TermDeposit.viewinfo.ngaytaituc"), hasRolledOver && deposit.intStartDate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.endDate],
  [getText("bankService.savings.TermDeposit.Interestreceivingperiod"), interestPaymentText(deposit.savingsInterestType)],
];

/** Returns label and text on what the bank does with a deposit at the end of its term, such as to renew it. */
export const maturityFact = (deposit: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.hinhthucdaohan"),
  maturityText(deposit),
  "full",
];

/**
 * Returns label and text on how the customer gets news of a deposit: in the app, by email if the deposit has an `email`, and on paper if
 * its `followType` is "ON". The text doesn't name the address.
 */
export const followFact = ({ followType, email }: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.method.follow"),
  followText(followType, Boolean(email)),
  "full",
];

/** Returns labels and values of an early withdrawal made today: its interest rate and its date, both as the bank gives them. */
export const earlyWithdrawalFacts = (deposit: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.laisuatkhongkyhan"), deposit.rate],
  [getText("bankService.savings.TermDeposit.viewinfo.redeemDate"), deposit.accountingDate],
];

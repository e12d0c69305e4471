import { amountOrBlank, type Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit } from "./deposits.ts";
import { depositTermFact, followText, interestPaymentText, maturityText } from "./depositTexts.ts";

// The facts that every page about a deposit shows, whether the customer views, settles or pledges it

/** Returns the main facts of a deposit: its owner, number, amount, term, rate and dates, and when the interest is paid. */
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

/** Returns the fact on what happens to a deposit when its term ends. */
export const maturityFact = (deposit: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.hinhthucdaohan"),
  maturityText(deposit),
  "full",
];

/** Returns the fact on how the customer can follow a deposit. */
export const followFact = ({ followType, email }: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.method.follow"),
  followText(followType, Boolean(email)),
  "full",
];

/** Returns the rate and the date that apply if a deposit is settled today. */
export const earlyWithdrawalFacts = (deposit: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.laisuatkhongkyhan"), deposit.rate],
  [getText("bankService.savings.TermDeposit.viewinfo.redeemDate"), deposit.accountingDate],
];

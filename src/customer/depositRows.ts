import { amountIn, type Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";
import type { Deposit } from "./deposits.ts";
import { followText, maturityText, methodText, termRow } from "./depositTexts.ts";

// What every page about one deposit says of it, whether it is looked up, settled or pledged

/** Whose it is, how much, and for how long. */
export const standingRows = (deposit: Deposit, hasRolledOver: boolean): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.owner"), deposit.fullName],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAccountNo"), deposit.accountNo],
  [getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amountIn(deposit.tdAmount)],
  termRow(deposit),
  [getText("bankService.savings.TermDeposit.interestRateTitle"), deposit.amt],
  [getText("bankService.savings.TermDeposit.viewinfo.depositOpenDate"), deposit.openDate],
  [getText("bankService.savings.TermDeposit.viewinfo.ngaytaituc"), hasRolledOver && deposit.intStartDate],
  [getText("bankService.savings.TermDeposit.viewinfo.depositExpiredDate"), deposit.endDate],
  [getText("bankService.savings.TermDeposit.Interestreceivingperiod"), methodText(deposit.savingsInterestType)],
];

export const maturityRow = (deposit: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.hinhthucdaohan"),
  maturityText(deposit),
  "full",
];

export const followRow = ({ followType, email }: Deposit): Fact => [
  getText("bankService.savings.TermDeposit.method.follow"),
  followText(followType, Boolean(email)),
  "full",
];

/** By what a settlement today is reckoned. */
export const todayRows = (deposit: Deposit): Fact[] => [
  [getText("bankService.savings.TermDeposit.viewinfo.laisuatkhongkyhan"), deposit.rate],
  [getText("bankService.savings.TermDeposit.viewinfo.redeemDate"), deposit.accountingDate],
];

import { standingRows } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { checkAccountClass, isTrue } from "../../customer/depositTexts.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { getText } from "../../texts/texts.ts";
import type { Summary } from "../pages.ts";

/** A deposit as it stands. What a settlement today would bring is a matter of its own. */
export function depositFacts(deposit: Deposit): Summary {
  const { savingsInterestType: method, tdAmount } = deposit;
  const hasRolledOver = isTrue(deposit.rollOver) || isTrue(deposit.isRollOver);
  const sum = { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amount: plainMoney(tdAmount) };
  return {
    sum,
    facts: [
      ...standingRows(deposit, hasRolledOver),
      [getText("bankService.savings.TermDeposit.viewinfo.depositsotiengocvalai"), plainMoney(atMaturity(deposit))],
      [getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"), isPaidBefore(method) && plainMoney(tdAmount)],
    ],
  };
}

/** What comes at the end of the term, principal and interest. The bank doesn't say it of each deposit. */
export function atMaturity({ savingsInterestType, channel, accountClass, totalAmount }: Deposit): number | undefined {
  const isSecret = channel === "TELLER" && checkAccountClass(accountClass);
  return savingsInterestType === "CK" && !isSecret ? readMoney(totalAmount) : undefined;
}

/** What a deposit's detail calls all that a settlement today would pay out. */
export const payoutLabel = (method?: string): string =>
  getText(
    method === "DK"
      ? "bankService.savings.TermDeposit.viewinfo.tonglaithucnhan"
      : "bankService.savings.TermDeposit.viewinfo.gocvalai",
  );

/** Whether the interest comes before the end: in advance, by month or by quarter. */
export const isPaidBefore = (method = ""): boolean => ["DK", "MK", "QK"].includes(method);

/** Interest that has been paid out by now. What came in advance has a field of its own. */
export const interestReceived = ({ accruedInterest, totalBeforeInterest }: Deposit) =>
  readMoney(accruedInterest) ? accruedInterest : totalBeforeInterest;

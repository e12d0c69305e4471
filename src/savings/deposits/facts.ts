import { mainDepositFacts } from "../../customer/depositRows.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { isMaturityAmountHidden, isTrue } from "../../customer/depositTexts.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { getText } from "../../texts/texts.ts";
import type { Summary } from "../pages.ts";

/** Returns the amount and the facts of an existing deposit, without what an early withdrawal would bring. */
export function existingDepositSummary(deposit: Deposit): Summary {
  const { savingsInterestType: method, tdAmount } = deposit;
  const hasRolledOver = isTrue(deposit.rollOver) || isTrue(deposit.isRollOver);
  const sum = { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amount: formatAmount(tdAmount) };
  return {
    sum,
    facts: [
      ...mainDepositFacts(deposit, hasRolledOver),
      [getText("bankService.savings.TermDeposit.viewinfo.depositsotiengocvalai"), formatAmount(amountAtMaturity(deposit))],
      [
        getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        isInterestPaidBeforeEnd(method) && formatAmount(tdAmount),
      ],
    ],
  };
}

/** Returns principal and interest at the end of the term. Undefined if interest is paid earlier or the bank doesn't give the amount. */
export function amountAtMaturity({ savingsInterestType, channel, accountClass, totalAmount }: Deposit): number | undefined {
  const isWithheld = channel === "TELLER" && isMaturityAmountHidden(accountClass);
  return savingsInterestType === "CK" && !isWithheld ? readMoney(totalAmount) : undefined;
}

/** Returns the label for all that an early withdrawal today would pay out. */
export const payoutLabel = (method?: string): string =>
  getText(
    method === "DK"
      ? "bankService.savings.TermDeposit.viewinfo.tonglaithucnhan"
      : "bankService.savings.TermDeposit.viewinfo.gocvalai",
  );

/** True if interest is paid before the end of the term: in advance, monthly or quarterly. */
export const isInterestPaidBeforeEnd = (method = ""): boolean => ["DK", "MK", "QK"].includes(method);

/** Returns the interest that has been paid out so far. Interest paid in advance has its own field. */
export const interestReceived = ({ accruedInterest, totalBeforeInterest }: Deposit) =>
  readMoney(accruedInterest) ? accruedInterest : totalBeforeInterest;

import { mainDepositFacts } from "../../customer/depositFacts.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { isFlagSet, isMaturityAmountHidden } from "../../customer/depositTexts.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { getText } from "../../texts/texts.ts";
import type { DepositSummary } from "../pages.ts";

/** Returns the amount and the facts of an existing deposit, without those on an early withdrawal. */
export function existingDepositSummary(deposit: Deposit): DepositSummary {
  const { savingsInterestType: interestPayment, tdAmount } = deposit;
  const hasRolledOver = isFlagSet(deposit.rollOver) || isFlagSet(deposit.isRollOver);
  const sum = { label: getText("bankService.savings.TermDeposit.viewinfo.depositAmount"), amount: formatAmount(tdAmount) };
  return {
    sum,
    facts: [
      ...mainDepositFacts(deposit, hasRolledOver),
      [getText("bankService.savings.TermDeposit.viewinfo.depositsotiengocvalai"), formatAmount(amountAtMaturity(deposit))],
      [
        getText("bankService.savings.TermDeposit.viewinfo.sotiengocngaydaohan"),
        isPaidBeforeEnd(interestPayment) && formatAmount(tdAmount),
      ],
    ],
  };
}

/**
 * Returns the sum of a deposit's principal and interest at maturity.
 * Undefined if interest is paid earlier, or if the bank doesn't want the sum to be shown for this product.
 */
export function amountAtMaturity({ savingsInterestType, channel, accountClass, totalAmount }: Deposit): number | undefined {
  const isHidden = channel === "TELLER" && isMaturityAmountHidden(accountClass);
  return savingsInterestType === "CK" && !isHidden ? readMoney(totalAmount) : undefined;
}

/** Returns the label for the payout of an early withdrawal. It is different if the interest was paid in advance ("DK"). */
export const payoutLabel = (interestPayment?: string): string =>
  getText(
    interestPayment === "DK"
      ? "bankService.savings.TermDeposit.viewinfo.tonglaithucnhan"
      : "bankService.savings.TermDeposit.viewinfo.gocvalai",
  );

/** True if interest is paid before the end of the term: in advance, monthly or quarterly. */
export const isPaidBeforeEnd = (interestPayment = ""): boolean => ["DK", "MK", "QK"].includes(interestPayment);

/** Returns the interest that has been paid out so far. */
export const interestReceived = ({ accruedInterest, totalBeforeInterest }: Deposit) =>
  // Interest paid in advance has a field of its own
  readMoney(accruedInterest) ? accruedInterest : totalBeforeInterest;

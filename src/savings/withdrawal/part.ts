import { parseDate } from "../../core/dates.ts";
import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { say } from "../../texts/texts.ts";

const DAY_MS = 86_400_000;

/**
 * Returns the interest that is paid on a part of a deposit when it is withdrawn early. The result isn't rounded.
 * The deposit's `rate` is the one for early withdrawals.
 */
export function interestOnPart(amount: number, { rate, intStartDate, accountingDate }: Deposit): number {
  const [start, end] = [intStartDate, accountingDate].map((day) => Number(parseDate(day)));
  // Days are longer or shorter when the clocks change
  const days = Math.round(((end ?? 0) - (start ?? 0)) / DAY_MS);
  return (amount * Number(rate) * days) / 36_500;
}

/** Returns the message if a partial withdrawal is 0, isn't a multiple of `flexLimitAmount`, or isn't less than the whole deposit. */
export function partialAmountProblem(amount: number, { flexLimitAmount, tdAmount }: Deposit): string | undefined {
  const step = readMoney(flexLimitAmount) ?? 0;
  if (!amount) return say("Quý khách vui lòng nhập số tiền tất toán", "Please enter the amount to withdraw");
  // If the bank gives no step, the remainder is NaN, and no part can be withdrawn
  if (amount % step !== 0)
    return format(say("Số tiền tất toán phải là bội số của {0} đ", "The amount must be a multiple of {0} d"), formatAmount(step));
  if (amount >= (readMoney(tdAmount) ?? 0))
    return say("Số tiền tất toán một phần phải nhỏ hơn số tiền tiết kiệm", "A part must be less than the whole deposit");
}

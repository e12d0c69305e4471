import { readDay } from "../../core/dates.ts";
import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { say } from "../../texts/texts.ts";

const DAY_MS = 86_400_000;

/** Returns the interest on a part of a deposit up to today, not rounded. The bank only gives it for the whole deposit. */
export function interestOnPart(amount: number, { rate, intStartDate, accountingDate }: Deposit): number {
  const [start, end] = [intStartDate, accountingDate].map((day) => Number(readDay(day)));
  // Days are longer or shorter when the clocks change
  const days = Math.round(((end ?? 0) - (start ?? 0)) / DAY_MS);
  return (amount * Number(rate) * days) / 36_500;
}

/** Returns what is wrong with the amount of a partial withdrawal, or undefined. */
export function partProblem(amount: number, { flexLimitAmount, tdAmount }: Deposit): string | undefined {
  const step = readMoney(flexLimitAmount) ?? 0;
  if (!amount) return say("Quý khách vui lòng nhập số tiền tất toán", "Please enter the amount to withdraw");
  // Without a step no part can be withdrawn: the remainder is NaN
  if (amount % step !== 0)
    return format(say("Số tiền tất toán phải là bội số của {0} đ", "The amount must be a multiple of {0} d"), formatAmount(step));
  if (amount >= (readMoney(tdAmount) ?? 0))
    return say("Số tiền tất toán một phần phải nhỏ hơn số tiền tiết kiệm", "A part must be less than the whole deposit");
}

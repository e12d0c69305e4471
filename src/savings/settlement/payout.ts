import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { money, plainMoney, readMoney } from "../../platform/widgets/money.ts";
import type { Sum } from "../../screen/facts.ts";
import { say } from "../../texts/texts.ts";
import { atMaturity, payoutLabel } from "../deposits/facts.ts";

/** What a settlement pays out of what was paid in. Whoever gets back less is told so. */
export function payoutOf(paidOut: unknown, paidIn: unknown): Sum {
  const lost = lessThan(paidIn, paidOut);
  return {
    label: payoutLabel(),
    amount: plainMoney(paidOut),
    note: lost > 0 ? format(say("Ít hơn số đã gửi {0}", "{0} less than you paid in"), money(lost)) : undefined,
  };
}

/** The same before it is done, while the customer can still wait for the interest of the whole term. */
export function payoutNow(paidOut: unknown, paidIn: unknown, deposit: Deposit): Sum {
  const payout = payoutOf(paidOut, paidIn);
  // A part bears its share of the interest
  const share = (readMoney(paidIn) ?? 0) / (readMoney(deposit.tdAmount) || 1);
  const missed = lessThan(Math.round((atMaturity(deposit) ?? Number.NaN) * share), paidOut);
  const text = say("Quý khách mất {0} tiền lãi", "You lose {0} of interest");
  return { ...payout, note: payout.note ?? (missed > 0 ? format(text, money(missed)) : undefined) };
}

/** Not a number unless both are known. */
const lessThan = (whole: unknown, part: unknown): number => (readMoney(whole) ?? Number.NaN) - (readMoney(part) ?? Number.NaN);

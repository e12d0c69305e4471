import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, formatWithCurrency, readMoney } from "../../platform/widgets/money.ts";
import type { Sum } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import { amountAtMaturity } from "../deposits/facts.ts";

/** Returns what an early withdrawal has paid out, with its label, and with a note if that is less than the withdrawn `principal`. */
export function actualPayout(payout: unknown, principal: unknown): Sum {
  const lost = difference(principal, payout);
  const less = say(
    "Ít hơn {0} so với số đã gửi, do tiền lãi đã nhận phải trả lại",
    "{0} less than you paid in, as interest paid to you is taken back",
  );
  return {
    label: getText("bankService.savings.TermDeposit.viewinfo.gocvalai"),
    amount: formatAmount(payout),
    note: lost > 0 ? format(less, formatWithCurrency(lost)) : undefined,
  };
}

/**
 * Returns the expected `payout` of an early withdrawal with its label, and with a note on the interest that the customer loses.
 * `principal` is the withdrawn amount without interest: the whole deposit or a part of it. The lost interest is worked out from it.
 */
export function expectedPayout(payout: unknown, principal: unknown, deposit: Deposit): Sum {
  const sum = actualPayout(payout, principal);
  // A part loses only its share of the interest
  const share = (readMoney(principal) ?? 0) / (readMoney(deposit.tdAmount) || 1);
  const whole = amountAtMaturity(deposit);
  const lostText = whole === undefined ? lostRateText(deposit) : lostInterestText(difference(Math.round(whole * share), payout));
  return { ...sum, note: [sum.note, lostText].filter(Boolean).join(". ") };
}

const lostInterestText = (lost: number) =>
  lost > 0 && format(say("Quý khách mất {0} tiền lãi", "You lose {0} of interest"), formatWithCurrency(lost));

/** Returns the note on lost interest for a deposit whose amount at maturity isn't known. */
function lostRateText({ amt: full, rate: early }: Deposit): string | false {
  if (!full || !early) return say("Quý khách mất tiền lãi của cả kỳ hạn", "You lose the interest of the term");
  const text = say("Quý khách mất tiền lãi: chỉ được {0} thay vì {1}", "You lose interest: you get {0}, not {1}");
  return !(Number(early) >= Number(full)) && format(text, ...[early, full].map((rate) => `${rate}${getText("b.year")}`));
}

/** Returns NaN if either amount is unknown. */
const difference = (whole: unknown, part: unknown): number => (readMoney(whole) ?? Number.NaN) - (readMoney(part) ?? Number.NaN);

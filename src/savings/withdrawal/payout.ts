import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { formatAmount, money, readMoney } from "../../platform/widgets/money.ts";
import type { Sum } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import { amountAtMaturity } from "../deposits/facts.ts";

/** Returns what an early withdrawal has paid out, with a note for the customer if it is less than was paid in. */
export function actualPayout(paidOut: unknown, paidIn: unknown): Sum {
  const lost = difference(paidIn, paidOut);
  const less = say(
    "Ít hơn {0} so với số đã gửi, do tiền lãi đã nhận phải trả lại",
    "{0} less than you paid in, as interest paid to you is taken back",
  );
  return {
    label: getText("bankService.savings.TermDeposit.viewinfo.gocvalai"),
    amount: formatAmount(paidOut),
    note: lost > 0 ? format(less, money(lost)) : undefined,
  };
}

/** Returns what an early withdrawal would pay out now. Its note also says what interest the customer loses by not waiting. */
export function expectedPayout(paidOut: unknown, paidIn: unknown, deposit: Deposit): Sum {
  const payout = actualPayout(paidOut, paidIn);
  // A part loses only its share of the interest
  const share = (readMoney(paidIn) ?? 0) / (readMoney(deposit.tdAmount) || 1);
  const whole = amountAtMaturity(deposit);
  const missed = whole === undefined ? lostRateText(deposit) : lostInterestText(difference(Math.round(whole * share), paidOut));
  return { ...payout, note: [payout.note, missed].filter(Boolean).join(". ") };
}

const lostInterestText = (lost: number) =>
  lost > 0 && format(say("Quý khách mất {0} tiền lãi", "You lose {0} of interest"), money(lost));

/** Returns the note on lost interest for a deposit whose amount at maturity isn't known. */
function lostRateText({ amt: ofTerm, rate: now }: Deposit): string | false {
  if (!ofTerm || !now) return say("Quý khách mất tiền lãi của cả kỳ hạn", "You lose the interest of the term");
  const text = say("Quý khách mất tiền lãi: chỉ được {0} thay vì {1}", "You lose interest: you get {0}, not {1}");
  return !(Number(now) >= Number(ofTerm)) && format(text, ...[now, ofTerm].map((rate) => `${rate}${getText("b.year")}`));
}

/** Returns NaN if either amount is unknown. */
const difference = (whole: unknown, part: unknown): number => (readMoney(whole) ?? Number.NaN) - (readMoney(part) ?? Number.NaN);

import { format } from "../../core/values.ts";
import type { Deposit } from "../../customer/deposits.ts";
import { money, plainMoney, readMoney } from "../../platform/widgets/money.ts";
import type { Sum } from "../../screen/facts.ts";
import { getText, say } from "../../texts/texts.ts";
import { atMaturity } from "../deposits/facts.ts";

/** What a settlement pays out of what was paid in. Whoever gets back less is told so, and why. */
export function payoutOf(paidOut: unknown, paidIn: unknown): Sum {
  const lost = lessThan(paidIn, paidOut);
  const less = say(
    "Ít hơn {0} so với số đã gửi, do tiền lãi đã nhận phải trả lại",
    "{0} less than you paid in, as interest paid to you is taken back",
  );
  return {
    label: getText("bankService.savings.TermDeposit.viewinfo.gocvalai"),
    amount: plainMoney(paidOut),
    note: lost > 0 ? format(less, money(lost)) : undefined,
  };
}

/** The same before it is done, while the customer can still wait for the interest of the whole term. */
export function payoutNow(paidOut: unknown, paidIn: unknown, deposit: Deposit): Sum {
  const payout = payoutOf(paidOut, paidIn);
  // A part bears its share of the interest
  const share = (readMoney(paidIn) ?? 0) / (readMoney(deposit.tdAmount) || 1);
  const whole = atMaturity(deposit);
  const missed = whole === undefined ? rateLost(deposit) : interestLost(lessThan(Math.round(whole * share), paidOut));
  return { ...payout, note: [payout.note, missed].filter(Boolean).join(". ") };
}

const interestLost = (lost: number) =>
  lost > 0 && format(say("Quý khách mất {0} tiền lãi", "You lose {0} of interest"), money(lost));

/** Where it isn't said what the whole term would bring. */
function rateLost({ amt: ofTerm, rate: now }: Deposit): string | false {
  if (!ofTerm || !now) return say("Quý khách mất tiền lãi của cả kỳ hạn", "You lose the interest of the term");
  const text = say("Quý khách mất tiền lãi: chỉ được {0} thay vì {1}", "You lose interest: you get {0}, not {1}");
  return !(Number(now) >= Number(ofTerm)) && format(text, ...[now, ofTerm].map((rate) => `${rate}${getText("b.year")}`));
}

/** Not a number unless both are known. */
const lessThan = (whole: unknown, part: unknown): number => (readMoney(whole) ?? Number.NaN) - (readMoney(part) ?? Number.NaN);

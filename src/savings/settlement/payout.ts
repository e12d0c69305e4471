import { format } from "../../core/values.ts";
import { money, plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { say } from "../../texts/texts.ts";
import { payoutLabel } from "../deposits/facts.ts";
import type { Summary } from "../pages.ts";

/** What a settlement pays out of what was paid in. Whoever gets back less is told so. */
export function payoutOf(paidOut: unknown, paidIn: unknown): Summary["sum"] {
  const lost = (readMoney(paidIn) ?? 0) - (readMoney(paidOut) ?? 0);
  return {
    label: payoutLabel(),
    value: plainMoney(paidOut),
    note: lost > 0 ? format(say("Ít hơn số đã gửi {0}", "{0} less than you paid in"), money(lost)) : undefined,
  };
}

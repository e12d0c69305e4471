import { safe } from "../core/markup.ts";
import { formatAmount } from "../platform/widgets/money.ts";
import type { Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";

/** Returns the total that the customer pays, with its label. */
export const totalFact = (totalWithFees: number, label = getText("common.total_amount_currency")): Fact => [
  label,
  safe`<b>${formatAmount(totalWithFees)}</b>`,
];

import { safe } from "../core/markup.ts";
import { formatAmount } from "../platform/widgets/money.ts";
import type { Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";

/** Makes the row with the total that the customer pays, fees included. */
export const totalRow = (total: number, label = getText("common.total_amount_currency")): Fact => [
  label,
  safe`<b>${formatAmount(total)}</b>`,
];

import { safe } from "../core/markup.ts";
import { plainMoney } from "../platform/widgets/money.ts";
import type { Fact } from "../screen/facts.ts";
import { getText } from "../texts/texts.ts";

/** All that leaves the source. */
export const totalRow = (total: number, label = getText("common.total_amount_currency")): Fact => [
  label,
  safe`<b>${plainMoney(total)}</b>`,
];

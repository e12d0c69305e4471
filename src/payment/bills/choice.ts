import type { ChosenSource } from "../../funds/picker.ts";
import { money } from "../../platform/widgets/money.ts";
import type { BillResult, Choice, Flow, PageProvider } from "../flow.ts";
import { part } from "../query/queryPage.ts";

/** What Continue would take to the bank at this moment. Nothing without the result of a query. */
export function choiceOn(flow: Flow, source?: ChosenSource): Choice | undefined {
  const { provider, biller } = flow;
  const result = biller.readForm?.(flow) ?? flow.result;
  return result && biller.choose?.(nothingOf(result, provider, source), flow);
}

/** A choice to begin with. */
export const nothingOf = <S extends ChosenSource | undefined>(result: BillResult, provider: PageProvider, source: S) => ({
  source,
  result,
  provider,
  bills: [],
  amount: 0,
  receiveAccount: result.code,
  inputValue: result.code,
});

/** The amount of that choice, beside Continue. It follows every tick and every digit. */
export function showTotal(flow: Flow): void {
  const place = part(flow, "billTotal");
  if (!place) return;
  const amount = choiceOn(flow)?.amount;
  place.textContent = amount ? money(amount) : "";
  const line = place.parentElement;
  if (!line || line.hidden === !amount) return;
  line.hidden = !amount;
  // The line takes room from the page, and the amount may just be typed at its end
  if (amount) document.activeElement?.scrollIntoView({ block: "nearest" });
}

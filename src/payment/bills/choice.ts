import type { ChosenSource } from "../../funds/picker.ts";
import { money } from "../../platform/widgets/money.ts";
import type { Choice, Flow } from "../flow.ts";
import { part } from "../query/queryPage.ts";

/** What Continue would take to the bank at this moment. Nothing without the result of a query. */
export function choiceOn(flow: Flow, source?: ChosenSource): Choice | undefined {
  const { provider, biller } = flow;
  const result = biller.readForm?.(flow) ?? flow.result;
  if (!result) return undefined;
  const { code } = result;
  const blank: Choice = { source, result, provider, bills: [], amount: 0, receiveAccount: code, inputValue: code };
  return biller.choose(blank, flow);
}

/** The amount of that choice, beside Continue. It follows every tick and every digit. */
export function showTotal(flow: Flow): void {
  const place = part(flow, "billTotal");
  if (!place) return;
  const amount = choiceOn(flow)?.amount;
  place.textContent = amount ? money(amount) : "";
  if (place.parentElement) place.parentElement.hidden = !amount;
}

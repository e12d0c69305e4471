import type { ChosenSource } from "../../funds/picker.ts";
import { money } from "../../platform/widgets/money.ts";
import type { BillResult, Choice, Flow, PageProvider } from "../flow.ts";
import { pageElement } from "../query/queryPage.ts";

/** Reads from the page what the customer has chosen to pay. Returns undefined while there is no result of a query. */
export function readChoice(flow: Flow, source?: ChosenSource): Choice | undefined {
  const { provider, biller } = flow;
  const result = biller.readForm?.(flow) ?? flow.result;
  return result && biller.choose?.(makeEmptyChoice(result, provider, source), flow);
}

/** Makes a choice of no bills from a result. The biller's steps fill it in. */
export const makeEmptyChoice = <S extends ChosenSource | undefined>(result: BillResult, provider: PageProvider, source: S) => ({
  source,
  result,
  provider,
  bills: [],
  amount: 0,
  receiveAccount: result.code,
  inputValue: result.code,
});

/** Shows beside the Continue button what the customer's choice comes to now. */
export function showChoiceTotal(flow: Flow): void {
  const place = pageElement(flow, "billTotal");
  if (!place) return;
  const amount = readChoice(flow)?.amount;
  place.textContent = amount ? money(amount) : "";
  const line = place.parentElement;
  if (!line || line.hidden === !amount) return;
  line.hidden = !amount;
  // The line makes the page shorter, and may hide the field in which the customer is typing
  if (amount) document.activeElement?.scrollIntoView({ block: "nearest" });
}

import type { ChosenSource } from "../../funds/picker.ts";
import { formatWithCurrency } from "../../platform/widgets/money.ts";
import type { BillResult, Choice, Flow, PageProvider } from "../flow.ts";
import { pageElement } from "../query/queryPage.ts";

/**
 * Reads from the page which bills or what amount the customer wants to pay. The source isn't read from the page: pass it as `source`.
 * If the choice can't be paid, it has a `problem`, but not all billers add one when there is no `source`.
 * Returns undefined if the customer has to look up their bills first, or if the page has no Continue button.
 */
export function readChoice(flow: Flow, source?: ChosenSource): Choice | undefined {
  const { provider, biller } = flow;
  const result = biller.readForm?.(flow) ?? flow.result;
  return result && biller.choose?.(makeEmptyChoice(result, provider, source), flow);
}

/** Makes the record of what the customer pays. It has the code from `result`, but no bills yet, and its amount is 0. */
export const makeEmptyChoice = <S extends ChosenSource | undefined>(result: BillResult, provider: PageProvider, source: S) => ({
  source,
  result,
  provider,
  bills: [],
  amount: 0,
  receiveAccount: result.code,
  inputValue: result.code,
});

/** Shows beside the Continue button how much the customer is about to pay, or nothing if that is 0 or unclear. */
export function showChoiceTotal(flow: Flow): void {
  const place = pageElement(flow, "billTotal");
  if (!place) return;
  const amount = readChoice(flow)?.amount;
  place.textContent = amount ? formatWithCurrency(amount) : "";
  const line = place.parentElement;
  if (!line || line.hidden === !amount) return;
  line.hidden = !amount;
  // The line makes the page shorter, and may hide the field in which the customer is typing
  if (amount) document.activeElement?.scrollIntoView({ block: "nearest" });
}

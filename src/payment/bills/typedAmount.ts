import { addCurrency } from "../../core/checks.ts";
import { format } from "../../core/values.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { readAmountField } from "../../screen/fields/fields.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Choice, ChoiceStep, Flow } from "../flow.ts";
import { inputsOf, showAmountFields } from "../form/fields.ts";
import type { Attribute } from "../functions.ts";
import { pageElement } from "../query/queryPage.ts";
import { showChoiceTotal } from "./choice.ts";

/**
 * Shows a field for each of `inputs` below the result of a query, in place of earlier ones. Then fills the page's amount field with
 * `suggestedAmount`, or empties it if there is none. When the customer types, the total is updated.
 */
export function showFieldsBelowResult(flow: Flow, inputs: Attribute[], suggestedAmount?: number): void {
  const form = pageElement(flow, "form");
  showAmountFields(form, flow.biller.page, inputs);
  const amount = pageElement(flow, "amount") as HTMLInputElement | null;
  // Set as text, as the field would show a suggested 0 as empty
  if (amount) amount.value = formatAmount(suggestedAmount);
  showChoiceTotal(flow);
  if (form) form.oninput = () => showChoiceTotal(flow);
}

/** Returns a list with the attribute for the amount field, or [] if the provider doesn't let the customer enter the amount. */
export const amountInputs = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes).filter(({ columnName }) => columnName === "amount");

/** If the provider lets the customer enter the amount, takes it in place of the sum of the bills. The balance must cover it. */
export const takeTypedAmount: ChoiceStep = (choice, flow) => {
  if (!amountInputs(choice.result.attributes).length) return choice;
  const amount = readAmountField(pageElement(flow, "amount"));
  if (!amount) return { ...choice, amount, problem: say("Quý khách vui lòng nhập số tiền", "Please enter the amount") };
  const problem = isAboveBalance(choice, amount) ? getText("s.avaibleMin") : undefined;
  return { ...choice, amount, problem };
};

/** Makes a step that takes the amount from a field of the page. If the field is empty or 0, the problem is `missingText`. */
export const requireAmountField =
  (field: string, missingText: () => string): ChoiceStep =>
  (choice, flow) => {
    const amount = readAmountField(pageElement(flow, field));
    return amount > 0 ? { ...choice, amount } : { ...choice, problem: missingText(), field };
  };

export const requireSource: ChoiceStep = (choice) => (choice.source ? choice : { ...choice, problem: getText("s.selectSource") });

/** Requires that the source's balance covers the amount, if the balance is known. */
export const requireBalance: ChoiceStep = (choice) =>
  isAboveBalance(choice, choice.amount) ? { ...choice, problem: getText("s.avaibleMin") } : choice;

const isAboveBalance = ({ source }: Choice, amount: number): boolean =>
  source?.availableBalance !== undefined && amount > source.availableBalance;

/** Requires the provider's smallest amount, if the customer has fields to fill in. */
export const requireMinimumIfTyped: ChoiceStep = (choice, flow) =>
  inputsOf(choice.result.attributes).length ? requireMinimum(choice, flow) : choice;

/** Requires the provider's smallest amount, if it has set one. */
export const requireMinimum: ChoiceStep = (choice) => {
  const minimum = readMoney(choice.provider.mobileConfig?.parValue);
  // The configuration may hold something else than a number
  if (minimum === undefined || !(choice.amount < minimum)) return choice;
  const problem = say("Số tiền tối thiểu cho giao dịch là {0}", "The smallest amount for this payment is {0}");
  return { ...choice, problem: format(problem, addCurrency(formatAmount(minimum))) };
};

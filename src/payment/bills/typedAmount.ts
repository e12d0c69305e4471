import { addCurrency } from "../../core/checks.ts";
import { format } from "../../core/values.ts";
import { formatAmount, readMoney } from "../../platform/widgets/money.ts";
import { readAmountField } from "../../screen/fields/fields.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Choice, ChoiceStep, Flow } from "../flow.ts";
import { inputsOf, showEntryFields } from "../form/fields.ts";
import type { Attribute } from "../functions.ts";
import { pageElement } from "../query/queryPage.ts";
import { showChoiceTotal } from "./choice.ts";

/** Shows the fields that the customer fills in below the result of a query. The total follows what they type. */
export function showEntryForm(flow: Flow, inputs: Attribute[], suggested?: number): void {
  const form = pageElement(flow, "form");
  showEntryFields(form, flow.biller.page, inputs);
  const amount = pageElement(flow, "amount") as HTMLInputElement | null;
  // Set as text, as the field would show a suggested 0 as empty
  if (amount) amount.value = formatAmount(suggested);
  showChoiceTotal(flow);
  if (form) form.oninput = () => showChoiceTotal(flow);
}

/** Returns the input for the customer's own amount, if the provider asks for one. */
export const amountInputs = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes).filter(({ columnName }) => columnName === "amount");

/** Takes the amount typed by the customer, if the provider asks for one, in place of the sum of the bills. The balance must cover it. */
export const takeTypedAmount: ChoiceStep = (choice, flow) => {
  if (!amountInputs(choice.result.attributes).length) return choice;
  const amount = readAmountField(pageElement(flow, "amount"));
  if (!amount) return { ...choice, amount, problem: say("Quý khách vui lòng nhập số tiền", "Please enter the amount") };
  const problem = isAboveBalance(choice, amount) ? getText("s.avaibleMin") : undefined;
  return { ...choice, amount, problem };
};

/** Makes a step that takes the amount from a field, and requires the customer to fill it in. */
export const requireAmountField =
  (field: string, missingText: () => string): ChoiceStep =>
  (choice, flow) => {
    const amount = readAmountField(pageElement(flow, field));
    return amount > 0 ? { ...choice, amount } : { ...choice, problem: missingText(), field };
  };

/** Requires a chosen source. */
export const requireSource: ChoiceStep = (choice) => (choice.source ? choice : { ...choice, problem: getText("s.selectSource") });

/** Requires that the source's balance covers the amount, if the balance is known. */
export const requireBalance: ChoiceStep = (choice) =>
  isAboveBalance(choice, choice.amount) ? { ...choice, problem: getText("s.avaibleMin") } : choice;

const isAboveBalance = ({ source }: Choice, amount: number): boolean =>
  source?.availableBalance !== undefined && amount > source.availableBalance;

/** Requires the provider's smallest amount, if the provider asks for any input. */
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

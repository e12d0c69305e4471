import { addCurrency } from "../../core/checks.ts";
import { format } from "../../core/values.ts";
import { plainMoney, readMoney } from "../../platform/widgets/money.ts";
import { amountOn } from "../../screen/fields/fields.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Choice, ChoiceStep, Flow } from "../flow.ts";
import { inputsOf, showEntryFields } from "../form/fields.ts";
import type { Attribute } from "../functions.ts";
import { part } from "../query/queryPage.ts";
import { showTotal } from "./choice.ts";

/** What the customer fills in below the answer of a query. The total follows every digit. */
export function showEntries(flow: Flow, inputs: Attribute[], suggested?: number): void {
  const form = part(flow, "form");
  showEntryFields(form, flow.biller.page, inputs);
  const amount = part(flow, "amount") as HTMLInputElement | null;
  // A suggestion may be 0, which the field takes for nothing
  if (amount) amount.value = plainMoney(suggested);
  showTotal(flow);
  if (form) form.oninput = () => showTotal(flow);
}

/** Where a provider lets the customer say how much, it asks for it under this name. */
export const amountInputs = (attributes: Attribute[]): Attribute[] =>
  inputsOf(attributes).filter(({ columnName }) => columnName === "amount");

/** The customer's own amount takes the place of what the bills add up to. */
export const typedAmount: ChoiceStep = (choice, flow) => {
  if (!amountInputs(choice.result.attributes).length) return choice;
  const amount = amountOn(part(flow, "amount"));
  if (!amount) return { ...choice, amount, problem: say("Quý khách vui lòng nhập số tiền", "Please enter the amount") };
  const problem = isAboveBalance(choice, amount) ? getText("s.avaibleMin") : undefined;
  return { ...choice, amount, problem };
};

/** An amount that the customer must give. */
export const entered =
  (field: string, missing: () => string): ChoiceStep =>
  (choice, flow) => {
    const amount = amountOn(part(flow, field));
    return amount > 0 ? { ...choice, amount } : { ...choice, problem: missing(), field };
  };

export const fromSource: ChoiceStep = (choice) => (choice.source ? choice : { ...choice, problem: getText("s.selectSource") });

export const inBalance: ChoiceStep = (choice) =>
  isAboveBalance(choice, choice.amount) ? { ...choice, problem: getText("s.avaibleMin") } : choice;

const isAboveBalance = ({ source }: Choice, amount: number): boolean =>
  source?.availableBalance !== undefined && amount > source.availableBalance;

/** Only providers that ask for an input set a smallest amount. */
export const atLeastMinimum: ChoiceStep = (choice, flow) =>
  inputsOf(choice.result.attributes).length ? aboveMinimum(choice, flow) : choice;

export const aboveMinimum: ChoiceStep = (choice) => {
  const least = readMoney(choice.provider.mobileConfig?.parValue);
  // An entry that is no number sets no minimum
  if (least === undefined || !(choice.amount < least)) return choice;
  const problem = say("Số tiền tối thiểu cho giao dịch là {0}", "The smallest amount for this payment is {0}");
  return { ...choice, problem: format(problem, addCurrency(plainMoney(least))) };
};

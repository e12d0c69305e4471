import { addCurrency } from "../../core/checks.ts";
import { safe, setHtml } from "../../core/markup.ts";
import { format } from "../../core/values.ts";
import type { MobileConfigEntry } from "../../native/plugins.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import { amountField } from "../../screen/fields/fields.ts";
import { getText, say } from "../../texts/texts.ts";
import type { BillResult, Choice, Flow } from "../flow.ts";
import type { Attribute } from "../functions.ts";
import { part } from "../query/queryPage.ts";
import type { ChoiceStep } from "./billArea.ts";
import { showTotal } from "./choice.ts";

/** Offers an amount field when the provider lets the customer say how much to pay. */
export function showAmountForm(flow: Flow, result: BillResult): void {
  const form = part(flow, "form");
  if (!form) return;
  const [field] = inputs(result).filter(isAmount);
  const id = `${flow.biller.page}_IA_amount`;
  const name = field?.description ?? "";
  setHtml(form, safe`<div class="field"></div>`);
  form.hidden = !field;
  if (!field) return;
  const label = Object.assign(document.createElement("label"), { htmlFor: id, textContent: name });
  const input = Object.assign(document.createElement("input"), { id, type: "tel", className: "autoNumber1", placeholder: name });
  form.firstElementChild?.append(label, input);
  amountField(input);
  form.oninput = () => showTotal(flow);
}

/** The customer's own amount takes the place of what the bills add up to. */
export const typedAmount: ChoiceStep = (choice, flow) => {
  if (!inputs(choice.result).some(isAmount)) return choice;
  const amount = readAmount(flow, "IA_amount");
  if (!amount) return { ...choice, amount, problem: say("Quý khách vui lòng nhập số tiền", "Please enter the amount") };
  const problem = isAboveBalance(choice, amount) ? getText("s.avaibleMin") : undefined;
  return { ...choice, amount, problem };
};

export const isAboveBalance = ({ source }: Choice, amount: number): boolean =>
  source?.availableBalance !== undefined && amount > source.availableBalance;

/** Only providers that ask for an input set a smallest amount. */
export const atLeastMinimum: ChoiceStep = (choice) => {
  const problem = inputs(choice.result).length ? belowMinimum(choice.amount, choice.provider.mobileConfig) : undefined;
  return problem ? { ...choice, problem } : choice;
};

export function belowMinimum(amount: number, minimum?: MobileConfigEntry | null): string | undefined {
  // An entry that is no number sets no minimum
  if (!minimum || !(amount < Number(minimum.parValue))) return undefined;
  const least = say("Số tiền tối thiểu cho giao dịch là {0}", "The smallest amount for this payment is {0}");
  return format(least, addCurrency(plainMoney(minimum.parValue)));
}

export function readAmount(flow: Flow, name: string): number {
  const input = part(flow, name);
  return input instanceof HTMLInputElement ? Number(amountField(input).get()) : 0;
}

export const inputs = ({ attributes }: BillResult): Attribute[] => attributes.filter(({ applyType }) => applyType === "I");
const isAmount = ({ columnName }: Attribute) => columnName === "amount";

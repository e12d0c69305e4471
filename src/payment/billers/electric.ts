import { readPayableAmount } from "../../platform/widgets/money.ts";
import { attributeLines, requireAmount, requireOneBillIfTyped, showBillList, takeChosenBills } from "../bills/billList.ts";
import { informationRows, showCustomerInfo } from "../bills/information.ts";
import { amountInputs, requireMinimumIfTyped, showEntryForm, takeTypedAmount } from "../bills/typedAmount.ts";
import { makePayBillsFunction } from "../confirm/pay.ts";
import type { BillerDefinition } from "../definition.ts";
import type { BillResult, Choice, Flow } from "../flow.ts";
import { chainSteps } from "../steps.ts";

/** Bills for electricity, water and all else that needs no page of its own. */
export const electric: BillerDefinition = {
  view: "view/payment/electric",
  page: "payElectricQueryPage",
  hasMinimum: true,
  hasBillTypes: true,
  keepsCurrentProvider: true,
  keepCode: (typed) => typed.toUpperCase(),
  show: showBillsAndAmount,
  choose: chainSteps(
    takeChosenBills,
    takeTypedAmount,
    requireMinimumIfTyped,
    takeSettledAmount,
    requireAmount,
    requireOneBillIfTyped,
  ),
  coversFees: true,
  // Here the bank adds the fees itself
  pay: makePayBillsFunction("doPaymentBill", { totalToOpen: ({ amount }) => amount }),
};

/** Shows what the provider says of the customer, the bills, and a field for the amount if the provider asks for one. */
function showBillsAndAmount(flow: Flow, result: BillResult): void {
  const inputs = amountInputs(result.attributes).map((input) => ({
    ...input,
    displayName: input.description || input.displayName,
  }));
  showEntryForm(flow, inputs);
  showCustomerInfo(flow, informationRows(result));
  showBillList(flow, result, { lines: attributeLines, mustPay: ({ billCheck }) => billCheck === "0" });
}

/** For bills of the type "VIMO", takes the `settledAmount` of the first one in place of their sum. */
function takeSettledAmount(choice: Choice): Choice {
  const [first] = choice.result.bills;
  return first?.billType === "VIMO" ? { ...choice, amount: readPayableAmount(first.settledAmount) || Number.NaN } : choice;
}

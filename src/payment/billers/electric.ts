import { readPayableAmount } from "../../platform/widgets/money.ts";
import {
  factsOrAmount,
  readBillFacts,
  requireAmount,
  requireOneBillIfTyped,
  showBillList,
  takeChosenBills,
} from "../bills/billList.ts";
import { informationRows, showCustomerInfo } from "../bills/information.ts";
import { amountInputs, requireMinimumIfTyped, showFieldsBelowResult, takeTypedAmount } from "../bills/typedAmount.ts";
import { makePayBillsFunction } from "../confirm/pay.ts";
import type { BillerDefinition } from "../definition.ts";
import type { BillResult, Choice, Flow } from "../flow.ts";
import { joinSteps } from "../steps.ts";

/** Bills for electricity, water and anything else that needs no page of its own. */
export const electric: BillerDefinition = {
  view: "view/payment/electric",
  page: "payElectricQueryPage",
  hasMinimum: true,
  hasBillTypes: true,
  keepsCurrentProvider: true,
  normalizeCode: (typed) => typed.toUpperCase(),
  showResult: showBillsAndAmount,
  choose: joinSteps(
    takeChosenBills,
    takeTypedAmount,
    requireMinimumIfTyped,
    takeSettledAmount,
    requireAmount,
    requireOneBillIfTyped,
  ),
  checksBalanceWithFees: true,
  // For these bills the bank adds the fees itself
  pay: makePayBillsFunction("doPaymentBill", { amountToSend: ({ amount }) => amount }),
};

/** Shows what the provider says about the customer, the bills, and a field for the amount if the customer may enter it. */
function showBillsAndAmount(flow: Flow, result: BillResult): void {
  const inputs = amountInputs(result.attributes).map((input) => ({
    ...input,
    displayName: input.description || input.displayName,
  }));
  showFieldsBelowResult(flow, inputs);
  showCustomerInfo(flow, informationRows(result));
  showBillList(flow, result, {
    factsOf: (bill) => factsOrAmount(bill, readBillFacts(bill)),
    mustPay: ({ billCheck }) => billCheck === "0",
  });
}

/** For bills of the type "VIMO", takes the first one's `settledAmount` as the amount, in place of the sum. */
function takeSettledAmount(choice: Choice): Choice {
  const [first] = choice.result.bills;
  return first?.billType === "VIMO" ? { ...choice, amount: readPayableAmount(first.settledAmount) || Number.NaN } : choice;
}

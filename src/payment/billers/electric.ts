import { payableMoney } from "../../platform/widgets/money.ts";
import { oneBillWhenTyped, ownLines, showBillList, someAmount, takeChosenBills } from "../bills/billList.ts";
import { informationRows, showTable } from "../bills/information.ts";
import { amountInputs, atLeastMinimum, showEntries, typedAmount } from "../bills/typedAmount.ts";
import { payBills } from "../confirm/pay.ts";
import type { BillerDefinition } from "../definition.ts";
import type { BillResult, Choice, Flow } from "../flow.ts";
import { chooseBy } from "../steps.ts";

/** Electricity, water and every other biller of the generic kind. */
export const electric: BillerDefinition = {
  view: "view/payment/electric",
  page: "payElectricQueryPage",
  hasMinimum: true,
  hasBillTypes: true,
  keepsCurrentProvider: true,
  keepCode: (typed) => typed.toUpperCase(),
  show: showBillsAndAmount,
  choose: chooseBy(takeChosenBills, typedAmount, atLeastMinimum, settledAmount, someAmount, oneBillWhenTyped),
  coversFees: true,
  // The back end adds the fees to this one itself
  pay: payBills("doPaymentBill", { totalToOpen: ({ amount }) => amount }),
};

/** The provider's information, an amount field where the provider wants one, and the bills with their own lines. */
function showBillsAndAmount(flow: Flow, result: BillResult): void {
  const inputs = amountInputs(result.attributes).map((input) => ({
    ...input,
    displayName: input.description || input.displayName,
  }));
  showEntries(flow, inputs);
  showTable(flow, informationRows(result));
  showBillList(flow, result, { lines: ownLines, mustPay: ({ billCheck }) => billCheck === "0" });
}

/** Bills of this kind are settled for another amount than they show. */
function settledAmount(choice: Choice): Choice {
  const [first] = choice.result.bills;
  return first?.billType === "VIMO" ? { ...choice, amount: payableMoney(first.settledAmount) || Number.NaN } : choice;
}

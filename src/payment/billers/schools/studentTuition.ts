import { readPayableAmount } from "../../../platform/widgets/money.ts";
import { readFieldForBank } from "../../../screen/fields/fields.ts";
import { popUp } from "../../../screen/layers/dialogs.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { informationRows, showCustomerInfo } from "../../bills/information.ts";
import { requireAmountField, requireBalance, showFieldsBelowResult } from "../../bills/typedAmount.ts";
import { showEarlyRefusal } from "../../confirm/confirm.ts";
import { billConfirmationRows } from "../../confirm/confirmationRows.ts";
import { makePayBillsFunction } from "../../confirm/pay.ts";
import type { BillerDefinition, BillQuery, OnFound } from "../../definition.ts";
import type { BillResult, Choice, ChoiceWithSource, Flow } from "../../flow.ts";
import { inputsOf, isAmountInput } from "../../form/fields.ts";
import { openWithForm } from "../../form/form.ts";
import { fetchBills, notFoundText } from "../../query/query.ts";
import { pageElement } from "../../query/queryPage.ts";
import { joinSteps } from "../../steps.ts";
import { studentCodeText } from "./university.ts";

/** Tuition at a university that has its own form. The student enters the amount. */
export const studentTuition: BillerDefinition = {
  view: "view/payment/neu",
  page: "payNEUQueryPage",
  placeholder: "holder.phone_or_student_code",
  hasMinimum: true,
  open: openWithForm("amount"),
  lookUp: lookUpStudent,
  showResult: showStudent,
  choose: joinSteps(
    takeAllBills,
    requireAmountField("amount", () => getText("p.notAmount")),
    requireBalance,
    takeDescription,
  ),
  confirmationRows: confirmationRowsWithMessage,
  codeLabel: studentCodeText,
  pay: makePayBillsFunction("doPaymentTuition"),
};

/**
 * Asks the bank what a student owes. If that is nothing, they can still pay: the result then has an empty bill. If the university doesn't
 * know the student, only tells the customer.
 */
function lookUpStudent(flow: Flow, query: BillQuery, onFound: OnFound): void {
  const { code } = query;
  fetchBills(flow, query, { posId: code }, (bills, information) => {
    if (!bills.length && !information.length) return popUp(notFoundText());
    onFound({ code, bills: bills.length ? bills : [{}], information, attributes: flow.attributes ?? [] });
  });
}

/** Shows the university's rows about the student, with a field for the amount. */
function showStudent(flow: Flow, result: BillResult): void {
  const { information, bills } = result;
  const amountRow = information.find(({ columnName }) => columnName === "amount");
  const fieldRow = {
    ...amountRow,
    displayType: "IA",
    displayName: amountRow?.displayName || getText("common.amount"),
    displayValue: `${flow.biller.page}_amount`,
    description: amountRow?.description || getText("holder.customer_amount"),
  };
  const rows = amountRow ? information.map((row) => (row === amountRow ? fieldRow : row)) : [...information, fieldRow];
  showCustomerInfo(flow, informationRows({ ...result, information: rows }));
  // Removes the fields of `lotteryShop`, which uses this page too
  showFieldsBelowResult(flow, [], readPayableAmount(bills[0]?.settledAmount) || undefined);
  showEarlyRefusal(flow);
}

/** Takes the last field of the university's form as the payment's message, unless that field is the university's name. */
function takeDescription(choice: Choice, flow: Flow): Choice {
  const column = inputsOf(choice.result.attributes).at(-1)?.columnName;
  const field = column && column !== "providerName" && pageElement(flow, column);
  return field ? { ...choice, description: readFieldForBank(field) } : choice;
}

/** Returns the provider's confirmation rows, and a row for the student's message if the form has a field for one. */
function confirmationRowsWithMessage(choice: ChoiceWithSource): Row[] {
  const field = inputsOf(choice.result.attributes).at(-1);
  const isMessage = field && !isAmountInput(field) && field.columnName !== "amount";
  return [...billConfirmationRows(choice), ...(isMessage ? [{ label: field.displayName, value: choice.description }] : [])];
}

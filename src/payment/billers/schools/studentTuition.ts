import { readPayableAmount } from "../../../platform/widgets/money.ts";
import { readFieldForBank } from "../../../screen/fields/fields.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { informationRows, showCustomerInfo } from "../../bills/information.ts";
import { requireAmountField, requireBalance, showEntryForm } from "../../bills/typedAmount.ts";
import { showEarlyRefusal } from "../../confirm/confirm.ts";
import { billConfirmationRows } from "../../confirm/confirmationRows.ts";
import { makePayBillsFunction } from "../../confirm/pay.ts";
import type { BillerDefinition, BillQuestion, OnFound } from "../../definition.ts";
import type { BillResult, Choice, ChoiceWithSource, Flow } from "../../flow.ts";
import { inputsOf, isAmountInput } from "../../form/fields.ts";
import { openWithForm } from "../../form/form.ts";
import { fetchBills } from "../../query/query.ts";
import { pageElement } from "../../query/queryPage.ts";
import { chainSteps } from "../../steps.ts";
import { studentCodeText } from "./university.ts";

/** Tuition at a university that has its own form. The student enters the amount. */
export const studentTuition: BillerDefinition = {
  view: "view/payment/neu",
  page: "payNEUQueryPage",
  placeholder: "holder.phone_or_student_code",
  hasMinimum: true,
  open: openWithForm("amount"),
  lookUp: lookUpStudent,
  show: showStudent,
  choose: chainSteps(
    takeAllBills,
    requireAmountField("amount", () => getText("p.notAmount")),
    requireBalance,
    takeDescription,
  ),
  confirmedRows: confirmationRowsWithMessage,
  codeName: studentCodeText,
  pay: makePayBillsFunction("doPaymentTuition"),
};

/** Looks up what a student owes. If that is nothing, they can still pay: the result then has an empty bill. */
function lookUpStudent(flow: Flow, question: BillQuestion, found: OnFound): void {
  const { code } = question;
  fetchBills(flow, question, { posId: code }, (bills, information) =>
    found({ code, bills: bills.length ? bills : [{}], information, attributes: flow.attributes ?? [] }),
  );
}

/** Shows the university's rows, with a field in its row for the amount, or in a new row if it has none. */
function showStudent(flow: Flow, result: BillResult): void {
  const { information, bills } = result;
  const asked = information.find(({ columnName }) => columnName === "amount");
  const entry = {
    ...asked,
    displayType: "IA",
    displayName: asked?.displayName || getText("common.amount"),
    displayValue: `${flow.biller.page}_amount`,
    description: asked?.description || getText("holder.customer_amount"),
  };
  const rows = asked ? information.map((row) => (row === asked ? entry : row)) : [...information, entry];
  showCustomerInfo(flow, informationRows({ ...result, information: rows }));
  // Removes the fields that a lottery's shop may have left on this page
  showEntryForm(flow, [], readPayableAmount(bills[0]?.settledAmount) || undefined);
  showEarlyRefusal(flow);
}

/** Takes the last field that the university asks for as the payment's message, unless that is the university itself. */
function takeDescription(choice: Choice, flow: Flow): Choice {
  const column = inputsOf(choice.result.attributes).at(-1)?.columnName;
  const field = column && column !== "providerName" && pageElement(flow, column);
  return field ? { ...choice, description: readFieldForBank(field) } : choice;
}

/** Returns the provider's confirmation rows, and one for the student's message if there is one. */
function confirmationRowsWithMessage(choice: ChoiceWithSource): Row[] {
  const field = inputsOf(choice.result.attributes).at(-1);
  const isMessage = field && !isAmountInput(field) && field.columnName !== "amount";
  return [...billConfirmationRows(choice), ...(isMessage ? [{ label: field.displayName, value: choice.description }] : [])];
}

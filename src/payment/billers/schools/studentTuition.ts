import { getValueElement } from "../../../screen/fields/fields.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText } from "../../../texts/texts.ts";
import { allBills } from "../../bills/billList.ts";
import { informationRows, showTable } from "../../bills/information.ts";
import { chooseBy } from "../../bills/steps.ts";
import { entered, inBalance, showEntries } from "../../bills/typedAmount.ts";
import { askFeeOfChoice } from "../../confirm/confirm.ts";
import { rowsOfProvider } from "../../confirm/confirmationRows.ts";
import { payBills } from "../../confirm/pay.ts";
import type { BillerDefinition, BillQuestion, Found } from "../../definition.ts";
import type { BillResult, Choice, Flow, PayableChoice } from "../../flow.ts";
import { formOf, inputsOf, isAmount } from "../../form/fields.ts";
import { openWithAttributes } from "../../form/form.ts";
import { askBills } from "../../query/query.ts";
import { part } from "../../query/queryPage.ts";
import { studentCode } from "./university.ts";

/** Tuition for which the student fills in what the university asks, the amount among it. */
export const studentTuition: BillerDefinition = {
  view: "view/payment/neu",
  page: "payNEUQueryPage",
  placeholder: "holder.phone_or_student_code",
  open: openWithAttributes,
  lookUp: lookUpStudent,
  show: showStudent,
  choose: chooseBy(
    allBills,
    entered("amount", () => getText("p.notAmount")),
    inBalance,
    described,
  ),
  confirmedRows: withMessage,
  codeName: studentCode,
  pay: payBills("doPaymentTuition"),
};

/** Who owes nothing may still pay. */
function lookUpStudent(flow: Flow, question: BillQuestion, found: Found): void {
  const { code } = question;
  askBills(flow, question, { posId: code }, (bills, information) =>
    found({ code, bills: bills.length ? bills : [{}], information, attributes: flow.attributes ?? [] }),
  );
}

/** What the university says, and its form below. The amount is the first thing to fill in. */
function showStudent(flow: Flow, result: BillResult): void {
  const { information, bills, attributes } = result;
  const amount = information.find(({ columnName }) => columnName === "amount");
  showTable(flow, informationRows({ ...result, information: information.filter((row) => row !== amount) }));
  const description = amount?.description || getText("holder.customer_amount");
  showEntries(flow, [{ ...amount, columnName: "amount", description }, ...formOf(attributes)], bills[0]?.settledAmount);
  askFeeOfChoice(flow);
}

/** The last thing that the university asks for goes along with the payment, unless that is the university itself. */
function described(choice: Choice, flow: Flow): Choice {
  const column = inputsOf(choice.result.attributes).at(-1)?.columnName;
  const field = column && column !== "providerName" && part(flow, column);
  return field ? { ...choice, description: String(getValueElement(field)) } : choice;
}

/** What the student has written is confirmed too, whether the university asks for it or not. */
function withMessage(choice: PayableChoice): Row[] {
  const field = inputsOf(choice.result.attributes).at(-1);
  const message = field && !isAmount(field) && { label: field.displayName, value: choice.description };
  return [...rowsOfProvider(choice), ...(message ? [message] : [])];
}

import { payableMoney } from "../../../platform/widgets/money.ts";
import { textOn } from "../../../screen/fields/fields.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { informationRows, showTable } from "../../bills/information.ts";
import { entered, inBalance, showEntries } from "../../bills/typedAmount.ts";
import { askFeeOfChoice } from "../../confirm/confirm.ts";
import { rowsOfProvider } from "../../confirm/confirmationRows.ts";
import { payBills } from "../../confirm/pay.ts";
import type { BillerDefinition, BillQuestion, Found } from "../../definition.ts";
import type { BillResult, Choice, Flow, PayableChoice } from "../../flow.ts";
import { inputsOf, isAmount } from "../../form/fields.ts";
import { openForm } from "../../form/form.ts";
import { askBills } from "../../query/query.ts";
import { part } from "../../query/queryPage.ts";
import { chooseBy } from "../../steps.ts";
import { studentCode } from "./university.ts";

/** Tuition for which the student fills in what the university asks, the amount among it. */
export const studentTuition: BillerDefinition = {
  view: "view/payment/neu",
  page: "payNEUQueryPage",
  placeholder: "holder.phone_or_student_code",
  hasMinimum: true,
  open: openForm("amount"),
  lookUp: lookUpStudent,
  show: showStudent,
  choose: chooseBy(
    takeAllBills,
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

/** What the university says, with the field for the amount among its rows. Where it has no row for that, one is added. */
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
  showTable(flow, informationRows({ ...result, information: rows }));
  // A lottery's shop may have left its fields on this page
  showEntries(flow, [], payableMoney(bills[0]?.settledAmount) || undefined);
  askFeeOfChoice(flow);
}

/** The last thing that the university asks for goes along with the payment, unless that is the university itself. */
function described(choice: Choice, flow: Flow): Choice {
  const column = inputsOf(choice.result.attributes).at(-1)?.columnName;
  const field = column && column !== "providerName" && part(flow, column);
  return field ? { ...choice, description: textOn(field) } : choice;
}

/** What the student has written is confirmed too, whether the university asks for it or not. */
function withMessage(choice: PayableChoice): Row[] {
  const field = inputsOf(choice.result.attributes).at(-1);
  const isMessage = field && !isAmount(field) && field.columnName !== "amount";
  return [...rowsOfProvider(choice), ...(isMessage ? [{ label: field.displayName, value: choice.description }] : [])];
}

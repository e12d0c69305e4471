import { writeValue } from "../../../screen/fields/fields.ts";
import { goBack } from "../../../screen/pages/back.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { readBillFacts, requireAmount } from "../../bills/billList.ts";
import { sumOfBills } from "../../bills/billTypes.ts";
import { readTicked, showTickList } from "../../bills/ticks.ts";
import { requireBalance } from "../../bills/typedAmount.ts";
import { continueToConfirmation } from "../../confirm/confirm.ts";
import { makePayBillsFunction } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import type { BillResult, Choice, ChoiceWithSource, Flow } from "../../flow.ts";
import { openWithAttributes } from "../../form/form.ts";
import type { Bill } from "../../functions.ts";
import { findInPage } from "../../query/queryPage.ts";
import { joinSteps } from "../../steps.ts";
import { readFeesTitle, showUniversityInfo, studentCodeText, universityConfirmationRows } from "./university.ts";

/** A university's fees for new students. Some must be paid, others can be left out. */
export const admissionFees: BillerDefinition = {
  view: "view/payment/haui1",
  page: "payHAUI_1QueryPage",
  placeholder: "holder.student",
  takesAnyCharacter: true,
  open: openWithAttributes,
  showResult: showFees,
  choose: joinSteps(takeTickedFees, requireAmount, requireBalance),
  namesProviderForFee: true,
  confirmationRows: (choice) => universityConfirmationRows(choice, feeRows(choice)),
  codeLabel: studentCodeText,
  pay: makePayBillsFunction("doPaymentBill", { isUnsigned: true }),
  taps: { verifyBillInfo: payOrLeave },
};

/** Returns the fees that can be listed: those with a label and a value. */
const listedFees = ({ bills }: BillResult): Bill[] =>
  bills.filter((fee) => readBillFacts(fee).some(([label, value]) => label && value));

function showFees(flow: Flow, result: BillResult): void {
  showUniversityInfo(flow, result);
  const fees = listedFees(result);
  const isOptional = ({ isCheck }: Bill) => isCheck === "N";
  showTickList(
    flow,
    fees.map((fee) => ({ kind: "checkbox", ticked: !isOptional(fee), locked: !isOptional(fee), facts: readBillFacts(fee) })),
  );
  writeValue(findInPage(flow, ".bills > .row > b"), readFeesTitle(result) ?? getText("payment.bill"));
  writeValue(findInPage(flow, ".fix-bottom .btn"), getText(fees.length ? "common.pay" : "common.close_return"));
}

function takeTickedFees(choice: Choice, flow: Flow): Choice {
  const bills = readTicked(flow, listedFees(choice.result));
  const [first] = bills;
  if (!first) return { ...choice, problem: say("Quý khách vui lòng chọn khoản nhập học", "Please choose the fees to pay") };
  const { customerCode = "", billDesc: description } = first;
  return { ...choice, bills, amount: sumOfBills(bills), receiveAccount: customerCode, inputValue: customerCode, description };
}

const feeRows = ({ bills }: ChoiceWithSource): Row[] => bills.flatMap(readBillFacts).map(([label, value]) => ({ label, value }));

/** Opens the confirmation with the chosen fees. If the university has no fees to pay, goes back to the page before. */
function payOrLeave(flow: Flow): void {
  if (flow.result && !listedFees(flow.result).length) goBack();
  else continueToConfirmation(flow);
}

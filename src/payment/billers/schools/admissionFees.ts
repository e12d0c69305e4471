import { setValueElement } from "../../../screen/fields/fields.ts";
import { backPage } from "../../../screen/pages/back.ts";
import type { Row } from "../../../screen/tableRows.ts";
import { getText, say } from "../../../texts/texts.ts";
import { attributeLines, requireAmount } from "../../bills/billList.ts";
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
import { chainSteps } from "../../steps.ts";
import { readFeesTitle, showUniversityInfo, studentCodeText, universityConfirmationRows } from "./university.ts";

/** A university's fees for new students. Some must be paid, others can be left out. */
export const admissionFees: BillerDefinition = {
  view: "view/payment/haui1",
  page: "payHAUI_1QueryPage",
  placeholder: "holder.student",
  takesAnySign: true,
  open: openWithAttributes,
  show: showFees,
  choose: chainSteps(takeTickedFees, requireAmount, requireBalance),
  namesProviderForFee: true,
  confirmedRows: (choice) => universityConfirmationRows(choice, feeRows(choice)),
  codeName: studentCodeText,
  pay: makePayBillsFunction("doPaymentBill", { isUnsigned: true }),
  taps: { verifyBillInfo: payOrLeave },
};

/** Returns the fees that can be listed: those with at least one complete line. */
const listedFees = ({ bills }: BillResult): Bill[] =>
  bills.filter((fee) => attributeLines(fee).some(([name, value]) => name && value));

function showFees(flow: Flow, result: BillResult): void {
  showUniversityInfo(flow, result);
  const fees = listedFees(result);
  const isOptional = ({ isCheck }: Bill) => isCheck === "N";
  showTickList(
    flow,
    fees.map((fee) => ({ kind: "checkbox", ticked: !isOptional(fee), locked: !isOptional(fee), lines: attributeLines(fee) })),
  );
  setValueElement(findInPage(flow, ".bills > .row > b"), readFeesTitle(result) ?? getText("payment.bill"));
  setValueElement(findInPage(flow, ".fix-bottom .btn"), getText(fees.length ? "common.pay" : "common.close_return"));
}

function takeTickedFees(choice: Choice, flow: Flow): Choice {
  const bills = readTicked(flow, listedFees(choice.result));
  const [first] = bills;
  if (!first) return { ...choice, problem: say("Quý khách vui lòng chọn khoản nhập học", "Please choose the fees to pay") };
  const { customerCode = "", billDesc: description } = first;
  return { ...choice, bills, amount: sumOfBills(bills), receiveAccount: customerCode, inputValue: customerCode, description };
}

const feeRows = ({ bills }: ChoiceWithSource): Row[] => bills.flatMap(attributeLines).map(([label, value]) => ({ label, value }));

/** Opens the confirmation of the chosen fees or, if the university has listed none, goes back. */
function payOrLeave(flow: Flow): void {
  if (flow.result && !listedFees(flow.result).length) backPage();
  else continueToConfirmation(flow);
}

import { formatAmount } from "../../../platform/widgets/money.ts";
import { getText } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { requireAmountField, requireBalance, requireSource } from "../../bills/typedAmount.ts";
import { makePayBillsFunction } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import type { BillResult, Choice, Flow } from "../../flow.ts";
import { confirmationRowsFrom, makeFormResult, openWithForm, readFormFields, requireAllFields } from "../../form/form.ts";
import { joinSteps } from "../../steps.ts";
import { studentCodeText } from "./university.ts";

/** A pupil's fees at a school that has its own form. What the customer fills in is paid like a bill. */
export const schoolFees: BillerDefinition = {
  view: "view/payment/vez",
  page: "payVEZQueryPage",
  open: openWithForm(),
  readForm: readPupil,
  choose: joinSteps(
    requireSource,
    requireAllFields,
    requireAmountField("billAmount", () => getText("p.amountNull")),
    requireBalance,
    takeAllBills,
    takeDescription,
  ),
  namesProviderForFee: true,
  confirmationRows: (choice) =>
    confirmationRowsFrom(choice, {
      ...choice.bills[0],
      providerName: choice.provider.providerName,
      billAmount: formatAmount(choice.amount),
    }),
  codeLabel: studentCodeText,
  keepsOutOfBook: true,
  pay: makePayBillsFunction("doPaymentTuition"),
};

function readPupil(flow: Flow): BillResult {
  const pupil = readFormFields(flow);
  const { customerCode: billCode } = pupil;
  return makeFormResult(flow, billCode ?? "", { ...pupil, settledAmount: 0, billCode });
}

function takeDescription(choice: Choice): Choice {
  return { ...choice, description: choice.bills[0]?.billDesc };
}

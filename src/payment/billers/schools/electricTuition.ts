import { requireAmount, requireOneBillIfTyped, takeChosenBills } from "../../bills/billList.ts";
import { requireMinimumIfTyped, takeTypedAmount } from "../../bills/typedAmount.ts";
import { makePayBillsFunction } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import { joinSteps } from "../../steps.ts";
import { electric } from "../electric.ts";

/** Tuition that is looked up by code and paid like an electricity bill. */
export const electricTuition: BillerDefinition = {
  ...electric,
  view: "view/payment/electric-tuition",
  page: "payElecTuiTionQueryPage",
  normalizeCode: undefined,
  choose: joinSteps(takeChosenBills, takeTypedAmount, requireMinimumIfTyped, requireAmount, requireOneBillIfTyped),
  pay: makePayBillsFunction("doPaymentTuition"),
};

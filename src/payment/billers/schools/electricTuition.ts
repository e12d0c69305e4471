import { oneBillWhenTyped, someAmount, takeChosenBills } from "../../bills/billList.ts";
import { atLeastMinimum, typedAmount } from "../../bills/typedAmount.ts";
import { payBills } from "../../confirm/pay.ts";
import type { BillerDefinition } from "../../definition.ts";
import { chooseBy } from "../../steps.ts";
import { electric } from "../electric.ts";

/** Tuition that is looked up by a code, as an electricity bill is. */
export const electricTuition: BillerDefinition = {
  ...electric,
  view: "view/payment/electric-tuition",
  page: "payElecTuiTionQueryPage",
  keepCode: undefined,
  choose: chooseBy(takeChosenBills, typedAmount, atLeastMinimum, someAmount, oneBillWhenTyped),
  pay: payBills("doPaymentTuition"),
};

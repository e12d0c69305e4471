import { chooseBy, informationRows, showTable } from "../bills/billArea.ts";
import { amountAndCycle, chosenBills, showBillList, someAmount } from "../bills/billList.ts";
import { askFeeOfChoice, askThenCheck } from "../confirm/confirm.ts";
import type { BillerDefinition, BillResult, Flow } from "../flow.ts";
import type { DisplayRow } from "../functions.ts";

/** Tickets and other transport services, by booking or payment code. */
export const transport: BillerDefinition = {
  tag: "UIPayTransport",
  view: "view/payment/transport",
  page: "payTransportQueryPage",
  placeholder: "holder.bill_code_transport",
  hasMinimum: false,
  billTypeFrom: "provider",
  takesCode: false,
  keepsCurrentProvider: false,
  area: {
    show: showBillsByCycle,
    choose: chooseBy(chosenBills, someAmount),
  },
  confirm: askThenCheck,
  totalToOpen: ({ totalAmount }) => totalAmount,
  commit: "doPaymentBill",
};

/** Bills that say no more of themselves than amount and cycle. The bank hears of every choice among them. */
export function showBillsByCycle(flow: Flow, result: BillResult, information: DisplayRow[]): void {
  showTable(flow, informationRows(result, information));
  showBillList(flow, result, { lines: amountAndCycle, ticked: () => setTimeout(askFeeOfChoice, 100, flow) });
}

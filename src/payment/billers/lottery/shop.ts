import { PROVIDER_TIMEOUT } from "../../../core/constants.ts";
import { readFieldForBank } from "../../../screen/fields/fields.ts";
import { getText, say } from "../../../texts/texts.ts";
import { takeAllBills } from "../../bills/billList.ts";
import { informationRows, showCustomerInfo } from "../../bills/information.ts";
import { requireAmountField, requireBalance, requireMinimum, showFieldsBelowResult } from "../../bills/typedAmount.ts";
import { makeCommitRequest, makePayFunction, makePaymentHeader } from "../../confirm/pay.ts";
import type { BillerDefinition, BillQuery, OnFound } from "../../definition.ts";
import type { BillResult, Choice, Flow, PageFlow, Payment } from "../../flow.ts";
import { formConfirmationRows, openWithForm } from "../../form/form.ts";
import { openWithProviders } from "../../query/openPage.ts";
import { makePageProvider, pageElement } from "../../query/queryPage.ts";
import { joinSteps } from "../../steps.ts";
import { studentTuition } from "../schools/studentTuition.ts";

/** Payments to a shop that sells lottery tickets. Uses the page of `studentTuition`. */
export const lotteryShop: BillerDefinition = {
  ...studentTuition,
  placeholder: "holder.vietlot_code",
  open: openWithFirstProvider,
  lookUp: lookUpShop,
  showResult: showShop,
  choose: joinSteps(
    takeAllBills,
    requireAmountField("amount", () => getText("p.notAmount")),
    requireBalance,
    requireMinimum,
    requireMessage,
  ),
  namesProviderForFee: true,
  confirmationRows: formConfirmationRows,
  codeLabel: () => say("Mã điểm bán", "Shop code"),
  pay: makePayFunction({
    initiate: "initVietLottTopup",
    makeRequest: (payment) => ({ header: makePaymentHeader(payment), ...makeTopUp(payment) }),
    // The bank wants the amount signed without fees, but sent with them
    signed: ({ posId }, { amount }) => [posId, amount],
    timeout: PROVIDER_TIMEOUT,
    commit: "topupVietLott",
    makeCommit: (code, payment) => ({ ...makeCommitRequest(code, payment), ...makeTopUp(payment) }),
  }),
};

/** Opens the page with the service's first provider chosen, unless native has named one. */
function openWithFirstProvider(flow: PageFlow, show: () => void): void {
  openWithProviders(flow, ([first]) => {
    // The provider's smallest amount is loaded only when the customer picks the provider
    if (first) flow.provider = makePageProvider(first);
    openWithForm("amount", "description")(flow, show);
  });
}

/** Asks the bank for a shop by its code. The shop's record takes the place of a bill, so that the confirmation can show its fields. */
function lookUpShop({ visit, attributes = [] }: Flow, { sourceAndProvider: header, code }: BillQuery, onFound: OnFound): void {
  visit.ask(
    "inquiryVietLottPos",
    { header, posId: code },
    {
      timeout: PROVIDER_TIMEOUT,
      topic: "bills",
      done(shop) {
        const information = [
          { displayType: "TA", displayName: say("Thông tin khách hàng", "Customer information") },
          { displayName: getText("p.nameAddressBuyer"), displayValue: shop.posName },
          { displayName: getText("p.address"), displayValue: shop.posAddr },
          { displayName: getText("p.phone"), displayValue: shop.phone },
        ];
        onFound({ code, bills: [{ ...shop }], information, attributes });
      },
    },
  );
}

function showShop(flow: Flow, result: BillResult): void {
  showCustomerInfo(flow, informationRows(result));
  showFieldsBelowResult(flow, [
    { columnName: "amount", displayName: getText("common.amount"), description: getText("holder.customer_amount") },
    {
      columnName: "description",
      displayName: getText("payment.message_content"),
      description: getText("holder.content_with_limit"),
    },
  ]);
}

function requireMessage(choice: Choice, flow: Flow): Choice {
  const description = readFieldForBank(pageElement(flow, "description"));
  return description ? { ...choice, description } : { ...choice, problem: getText("p.infoMessage"), field: "description" };
}

const makeTopUp = ({ sourceObjectNumber: debitAccountNo, description, totalAmount, receiveAccount, billInfos }: Payment) => ({
  accountTrans: { debitAccountNo, description },
  amount: totalAmount,
  posId: receiveAccount,
  transactionId: billInfos[0]?.transactionId,
});

import type { RequestFields } from "../../../src/backend/functions.ts";
import type { Bill } from "../../../src/payment/functions.ts";
import { checkFields } from "../checks.ts";
import type { RequestContext } from "../context.ts";
import type { Quote } from "../fees.ts";
import { attributesOf } from "./attributes.ts";
import { findInquiry } from "./inquiries.ts";
import { findProviders, termsOf } from "./terms.ts";

/** Refuses a payment whose bills, amount or payee differ from what the customer was shown. */
export function checkPaidBills(
  request: RequestFields<"initTransactionPayment">,
  { amount, total }: Quote,
  context: RequestContext,
): void {
  const { header, receiveAccount, inputAmount, description } = request;
  const paid = request.billInfos || [];
  const [first = {}] = paid;
  const allTerms = termsOf(header);
  const [terms] = allTerms;
  const providers = findProviders(header);
  const inputs = attributesOf(header, context.say).filter(({ applyType }) => applyType === "I");
  checkFields(context, {
    inputAmount: inputAmount === undefined || (providers[0]?.inputType === "1" && inputAmount === total),
    description: terms?.descriptionRule === "freely" || description === (terms?.descriptionRule && first.billDesc),
  });
  if (terms?.isForm) {
    const isFilledIn = inputs.every(({ columnName = "" }) => columnName === "amount" || columnName in first);
    return checkFields(context, {
      billInfos: paid.length === 1 && isFilledIn && Number(first.billAmount) === amount,
      receiveAccount: receiveAccount === first.billCode && receiveAccount === first.customerCode,
    });
  }
  const inquiry = findInquiry(context, paid);
  const asksAmount = inputs.some(({ columnName }) => columnName === "amount");
  const isForNoBill = asksAmount && !terms?.takesAnyAmount;
  const billTypes = terms?.takesAnyAmount ? ["A"] : providers.map(({ billType }) => billType);
  checkFields(context, {
    billInfos:
      inquiry && (isForNoBill ? !paid.length : billTypes.some((billType) => isChoiceAllowed(billType, inquiry.bills, paid))),
    receiveAccount: allTerms.some(({ payee = (code) => code }) => inquiry && payee(inquiry.code, first) === receiveAccount),
    totalAmount: terms?.takesAnyAmount || asksAmount || amount === expectedAmount(inquiry?.bills[0], paid),
  });
}

/** True if the provider lets the customer choose these bills among those that are open. A bill may also say that it must be paid. */
function isChoiceAllowed(billType = "M", open: Bill[], chosen: Bill[]): boolean {
  if (open.length === 0) return chosen.length === 0;
  const oldest = open.findIndex(({ billAmount }) => Number(billAmount) > 0);
  const mustPay = open.filter(
    ({ billCheck, isCheck }, index) =>
      open.length === 1 || billType === "A" || billCheck === "0" || isCheck === "Y" || (billType === "F" && index === oldest),
  );
  const maxCount = billType === "F" || billType === "O" ? Math.max(1, mustPay.length) : open.length;
  const codes = chosen.map(({ billCode }) => billCode);
  return chosen.length > 0 && chosen.length <= maxCount && mustPay.every(({ billCode }) => codes.includes(billCode));
}

/** Returns what the chosen bills cost together. Some providers have a price of their own for all bills. */
const expectedAmount = (first: Bill | undefined, paid: Bill[]): number =>
  first?.billType === "VIMO" ? Number(first.settledAmount) : paid.reduce((sum, { billAmount }) => sum + Number(billAmount), 0);

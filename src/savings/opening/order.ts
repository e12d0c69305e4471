import type { NewDeposit, OpeningRequest } from "../functions.ts";
import type { FormValues } from "./form.ts";

/** A new deposit as the customer confirms it. */
export interface DepositOrder extends FormValues {
  categoryCode: string;
  productCode?: string;
  savingsCreateType: string;
  /** The customer's branch, or that of their referrer. */
  branchCode: string;
  customerNo: string;
  customerName: string;
  cifNo: string;
  interestPayment: string;
  accountClass: string;
  sourceType: string;
  sourceId: string;
  sourceNumber: string;
  sourceLabel: string;
  /** The bank's fields for regular transfers into the deposit: empty texts if there are none. */
  plan: Record<string, string | true>;
  preview: NewDeposit;
}

/** Returns the fields that the preview, the first request and the commit of a new deposit share. The preview and the commit need more. */
export function makeOpeningRequest(order: DepositOrder): OpeningRequest {
  const { categoryCode, productCode, branchCode, sourceType, sourceId, amount, sourceNumber, email } = order;
  return {
    header: { categoryCode, productCode, branchCode, sourceType, sourceId },
    accountTrans: { amount: String(amount), debitAccountNo: sourceNumber },
    coreAccount: {
      ...order.plan,
      accountClass: order.accountClass,
      autoRollOver: order.autoRollOver,
      branchCode,
      custNo: order.customerNo,
      followType: order.followType,
      fullName: order.customerName,
      rolloverType: order.rolloverType,
      savingType: "S",
      cifNo: order.cifNo,
      savingsCreateType: order.savingsCreateType,
      savingsClassType: order.interestPayment,
      email,
    },
    flagEmail: order.wantsMail ? "true" : "false",
    email,
    inviteCode: order.inviteCode,
  };
}

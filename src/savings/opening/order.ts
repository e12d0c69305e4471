import type { OpenedDeposit, OpeningRequest } from "../functions.ts";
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
  method: string;
  accountClass: string;
  sourceType: string;
  sourceId: string;
  sourceNumber: string;
  sourceLabel: string;
  /** The bank's fields for regular transfers into the deposit. */
  plan: Record<string, string | true>;
  /** The bank's preview of the deposit. */
  preview: OpenedDeposit;
}

/** Returns the record that the bank takes for the preview, the initiation and the commit. */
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
      savingsClassType: order.method,
      email,
    },
    flagEmail: order.wantsMail ? "true" : "false",
    email,
    inviteCode: order.inviteCode,
  };
}

import type { OpenedDeposit, OpeningRequest } from "../functions.ts";
import type { Filled } from "./form.ts";

/** A deposit as the customer has been shown it: what is opened when they confirm it. */
export interface DepositOrder extends Filled {
  categoryCode: string;
  productCode?: string;
  savingsCreateType: string;
  /** The customer's branch, or that of whoever has referred them. */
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
  /** What the bank is told of money that comes in by itself. */
  plan: Record<string, string | true>;
  /** What the bank has said it would be. */
  preview: OpenedDeposit;
}

export function requestOf(order: DepositOrder): OpeningRequest {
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

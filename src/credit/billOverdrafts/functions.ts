import type { Many } from "../../core/values.ts";
import type { CustomerFields, UserFields } from "../../customer/asker.ts";
import type { Branch, Province } from "../../customer/branches.ts";
import type { InitiationAnswer } from "../transactions.ts";

type Amount = string | number;

/** An overdraft that pays the customer's electricity or water bills. */
export interface BillOverdraft {
  accountNo?: string;
  customerName?: string;
  totalLimitAmount?: Amount;
  usedAmountOvd?: Amount;
  avaiableAmount?: Amount;
  /** The interest so far. */
  acyAccuredAmount?: Amount;
  ovdInterest?: Amount;
  openDate?: string;
  expireDate?: string;
  /** The amount owed after a repayment. */
  currentAmount?: Amount;
}

/** Returns the values that the bank expects in every request from the application form. */
export const heldAtFirst = (listProvince: Province[], customerUniqueValue: unknown) => ({
  listProvince,
  customerUniqueValue,
  getProvince: "true" as const,
});

export type HeldValues = ReturnType<typeof heldAtFirst>;

/** The application for an overdraft that pays bills. */
export interface BillOverdraftApplication extends CustomerFields, HeldValues {
  customerNo: unknown;
  customerName: string;
  /** The number of the identity document, and its kind. */
  uniqueValue: string;
  uniqueId: unknown;
  mobile: string;
  address: string;
  provinceName: string;
  placeId: string;
  regBranchCode: string;
  // The same values once more, under the other names that the bank has for them
  issuseNumber: string;
  mobilePhone: string;
  province: string;
  branchCode: string;
  branchName: string;
  branches: Branch[];
  serviceType: "ALL" | "ELECTRIC" | "WATER";
}

/** What both requests of a repayment say, the initiation and the commit. */
interface BillRepaymentRequest {
  uniqueValue: unknown;
  serviceType: "ELECTRIC";
  accountNo: string;
  /** The number of the wallet account that pays, under two names. */
  accountEwallet: string;
  pnAccountNo: string;
  amount: string;
  /** The balance of the wallet. */
  amountEwallet?: Amount;
  // The overdraft that is repaid: its owner, the amount owed, and the whole record
  customerName?: string;
  usedAmountOvd?: Amount;
  ovdServices: BillOverdraft;
  /** All the customer's overdrafts for bills. */
  listSaving: BillOverdraft[];
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Returns the province in which the customer lives. */
    od_getCustomerAccount: {
      request: HeldValues & { customerNo: unknown };
      answer: { customerAccounts?: { province?: string } };
    };
    od_register: { request: BillOverdraftApplication; answer: object };
    od_getOvdServicesAccount: {
      request: { uniqueValue: unknown; serviceType: "ELECTRIC" };
      answer: { overdraftAccount?: Many<BillOverdraft> };
    };
    od_initTransactionOvdServices: { request: BillRepaymentRequest; answer: InitiationAnswer & { otp?: string } };
    od_paymentOvdServices: {
      request: BillRepaymentRequest &
        UserFields & { transId: string; otpId: string; otp: string | null; OTPvalue: string | null };
      answer: { overdraftAccount?: BillOverdraft; ewlDebitBalance?: Amount };
    };
  }
}

import type { OneOrMany } from "../../core/values.ts";
import type { Branch, Province } from "../../customer/branches.ts";
import type { CustomerFields, UserFields } from "../../customer/customerFields.ts";
import type { OpenedTransaction } from "../transactions.ts";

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

/** Returns the fields that every request from the application form has. `customerUniqueValue` is the number of the identity document. */
export const makeApplicationScreenFields = (listProvince: Province[], customerUniqueValue: unknown) => ({
  listProvince,
  customerUniqueValue,
  getProvince: "true" as const,
});

export type ApplicationScreenFields = ReturnType<typeof makeApplicationScreenFields>;

export interface BillOverdraftApplication extends CustomerFields, ApplicationScreenFields {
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
  // The bank's other names for fields above
  issuseNumber: string;
  mobilePhone: string;
  province: string;
  branchCode: string;
  branchName: string;
  branches: Branch[];
  serviceType: "ALL" | "ELECTRIC" | "WATER";
}

/** The fields that the first request of a repayment and its commit have in common. */
interface RepaymentRequest {
  uniqueValue: unknown;
  serviceType: "ELECTRIC";
  accountNo: string;
  /** The number of the wallet account that pays. The bank reads it under two names. */
  accountEwallet: string;
  pnAccountNo: string;
  amount: string;
  /** The balance of the wallet. */
  amountEwallet?: Amount;
  // The overdraft that is repaid: its owner, the amount owed, and the whole record
  customerName?: string;
  usedAmountOvd?: Amount;
  ovdServices: BillOverdraft;
  /** All the customer's overdrafts for paying bills. */
  listSaving: BillOverdraft[];
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Returns the province in which the customer lives. */
    od_getCustomerAccount: {
      request: ApplicationScreenFields & { customerNo: unknown };
      answer: { customerAccounts?: { province?: string } };
    };
    od_register: { request: BillOverdraftApplication; answer: object };
    od_getOvdServicesAccount: {
      request: { uniqueValue: unknown; serviceType: "ELECTRIC" };
      answer: { overdraftAccount?: OneOrMany<BillOverdraft> };
    };
    od_initTransactionOvdServices: { request: RepaymentRequest; answer: OpenedTransaction & { otp?: string } };
    od_paymentOvdServices: {
      request: RepaymentRequest & UserFields & { transId: string; otpId: string; otp: string | null; OTPvalue: string | null };
      answer: { overdraftAccount?: BillOverdraft; ewlDebitBalance?: Amount };
    };
  }
}

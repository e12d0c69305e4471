import type { Many } from "../../core/values.ts";
import type { Asker, AskingUser } from "../../customer/asker.ts";
import type { Branch, Province } from "../../customer/branches.ts";
import type { Opened } from "../transactions.ts";

type Amount = string | number;

/** An overdraft that pays the customer's electricity or water bills. */
export interface BillOverdraft {
  accountNo?: string;
  customerName?: string;
  totalLimitAmount?: Amount;
  usedAmountOvd?: Amount;
  avaiableAmount?: Amount;
  /** Interest that has come up. */
  acyAccuredAmount?: Amount;
  ovdInterest?: Amount;
  openDate?: string;
  expireDate?: string;
  /** What is owed after a repayment. */
  currentAmount?: Amount;
}

/** What the form for one holds as it opens. The bank is sent that along with each question. */
export const heldAtFirst = (listProvince: Province[], customerUniqueValue: unknown) => ({
  listProvince,
  customerUniqueValue,
  getProvince: "true" as const,
});

export type Held = ReturnType<typeof heldAtFirst>;

/** What the customer says who wants one. */
export interface Registration extends Asker, Held {
  customerNo: unknown;
  customerName: string;
  /** Of the identity document, and what kind it is. */
  uniqueValue: string;
  uniqueId: unknown;
  mobile: string;
  address: string;
  provinceName: string;
  placeId: string;
  regBranchCode: string;
  /** The same under the names that the bank also knows it by. */
  issuseNumber: string;
  mobilePhone: string;
  province: string;
  branchCode: string;
  branchName: string;
  branches: Branch[];
  serviceType: "ALL" | "ELECTRIC" | "WATER";
}

interface BillRepayment {
  uniqueValue: unknown;
  serviceType: "ELECTRIC";
  accountNo: string;
  /** The wallet account that is paid from, under both of its names. */
  accountEwallet: string;
  pnAccountNo: string;
  amount: string;
  /** What the wallet holds. */
  amountEwallet?: Amount;
  /** Whose debt, how much it is, and all else that is known of it. */
  customerName?: string;
  usedAmountOvd?: Amount;
  ovdServices: BillOverdraft;
  /** All that the customer has. */
  listSaving: BillOverdraft[];
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    /** Where the customer lives. */
    od_getCustomerAccount: {
      ask: Held & { customerNo: unknown };
      answer: { customerAccounts?: { province?: string } };
    };
    od_register: { ask: Registration; answer: object };
    od_getOvdServicesAccount: {
      ask: { uniqueValue: unknown; serviceType: "ELECTRIC" };
      answer: { overdraftAccount?: Many<BillOverdraft> };
    };
    od_initTransactionOvdServices: { ask: BillRepayment; answer: Opened & { otp?: string } };
    od_paymentOvdServices: {
      ask: BillRepayment & AskingUser & { transId: string; otpId: string; otp: string | null; OTPvalue: string | null };
      answer: { overdraftAccount?: BillOverdraft; ewlDebitBalance?: Amount };
    };
  }
}

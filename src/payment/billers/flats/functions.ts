import type { OneOrMany } from "../../../core/values.ts";
import type { Bill, Commit, OpenedTransaction, PaymentHeader } from "../../functions.ts";

/** The company that runs a block of flats, in the bank's records. */
export interface Operator {
  /** "N": its name is the merchant's, not the site's. */
  isLeaf?: string;
  merchantName?: string;
  merchantSiteName?: string;
  productCode?: string;
  paymentName?: string;
  icon?: string;
  searchLabel?: string;
  note?: string;
  keyboardType?: number | string;
  addFavourite?: string;
  /** "HL": its bills are chosen by period. */
  appUIType?: string;
  merchantSiteId?: string;
  searchColumn?: string;
}

/** What an operator says about a customer (`paramGroup` "1") or about a bill ("2"). */
export interface BillParam {
  paramGroup?: string;
  paramKey?: string;
  paramDisplay?: string;
  paramValue?: string;
  /** "number": an amount. */
  paramType?: string;
}

interface OperatorPayment {
  header: PaymentHeader;
  debitAccountNo: string;
  merchantSiteId: string;
  customerCode: string;
}

declare module "../../functions.ts" {
  interface Bill {
    billParam?: OneOrMany<BillParam>;
  }
}

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    getListServicePayment: {
      request: { header: { categoryCode: string }; categoryCode: "CHUNGCU" };
      answer: { servicePayments?: OneOrMany<Operator> };
    };
    getBillInfoOffline: {
      request: { header: PaymentHeader; customerCode: string; merchantSiteId: string; searchColumn: string };
      answer: { billInfo?: OneOrMany<Bill>; numberOfBills?: number | string };
    };
    initPaymentMerchantSelfCare: { request: OperatorPayment & { billInfos: Bill[] }; answer: OpenedTransaction };
    confirmPaymentMerchantSelfCare: { request: OperatorPayment & Commit["request"]; answer: Commit["answer"] };
  }
}

import type { RequestHeader } from "../../backend/requestHeader.ts";
import type { Many } from "../../core/values.ts";
import type { Bill, Commit, Opened, PaymentHeader, Provider } from "../functions.ts";

/** Whoever runs a block of flats, as the catalogue has it. */
export interface Operator {
  /** "N": goes by the merchant's name, not the site's. */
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

/** What an operator says of a customer ("1") or of a bill ("2"). */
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

/** A part of an insurer's bill. */
export interface FeeDetail {
  areaType?: number | string;
  /** What is due. */
  billAmount?: number | string;
  /** "P": more may be paid. */
  billType?: string;
  /** What is paid. */
  settledAmount?: number | string;
}

/** A row of what the insurer says after a payment. */
export interface StatusRow {
  /** "th": names the columns. */
  type?: Many<string>;
  cols?: Many<string>;
  /** "S": it went through. */
  status?: string;
}

/** The account of a lottery company. */
export interface LotteryAccount extends Provider {
  companyName?: string;
}

interface Transfer {
  debitAccountNo: string;
  creditAccountNo: string;
  inputType: "";
  inputValue: "";
  toUserName: "";
  amount: number;
  description?: string;
}

/** A message that goes along with a transfer. */
interface Message {
  message: string;
  creditNumber: string;
  debitAccountNo: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListServicePayment: {
      ask: { header: { categoryCode: string }; categoryCode: "CHUNGCU" };
      answer: { servicePayments?: Many<Operator> };
    };
    getBillInfoOffline: {
      ask: { header: PaymentHeader; customerCode: string; merchantSiteId: string; searchColumn: string };
      answer: { billInfo?: Many<Bill>; numberOfBills?: number | string };
    };
    initPaymentMerchantSelfCare: { ask: OperatorPayment & { billInfos: Bill[] }; answer: Opened };
    initPaymentOtherGateway: {
      ask: BankFunctions["initTransactionPayment"]["ask"];
      answer: Opened & { otpStatus?: string | number };
    };
    paymentOtherGateway: {
      ask: Omit<RequestHeader, "sourceId"> & { sourceId?: string; otp?: string | null; otpId?: string };
      answer: { paymentStatus?: string; attributes?: Many<StatusRow> };
    };
    getLotteryAccountInfos: {
      ask: { header: { categoryCode: string } };
      answer: { lotteryAccountInfos?: Many<LotteryAccount> };
    };
    /** Gives the message as the bank will send it. */
    checkMessage: {
      ask: Message & { header: { categoryCode: string; sourceType: string; sourceId: string } };
      answer: { checkStatus?: string; messageResponse?: string };
    };
    /** Whose account it is. */
    getCorebankCreditInfo: { ask: Message & { header: { categoryCode: string } }; answer: { creditName?: string } };
    initTransactionTransfer: {
      ask: { header: PaymentHeader & { businessProcess: "" }; accountTrans: Transfer; inputAmount?: number };
      answer: Opened;
    };
    transferEwalletToBank: Commit;
    confirmPaymentMerchantSelfCare: { ask: OperatorPayment & Commit["ask"]; answer: Commit["answer"] };
  }
}

import type { OneOrMany } from "../../../core/values.ts";
import type { Commit, OpenedTransaction, PaymentHeader, Provider } from "../../functions.ts";

/** A lottery company with its bank account. */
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

/** A message that is sent with a transfer. */
interface Message {
  message: string;
  creditNumber: string;
  debitAccountNo: string;
}

interface ShopTopUp {
  header: PaymentHeader;
  accountTrans: { debitAccountNo: string; description?: string };
  amount: number;
  posId: string;
  transactionId: unknown;
}

declare module "../../functions.ts" {
  interface Bill {
    /** Only for a shop that sells lottery tickets: its record takes the place of a bill. */
    transactionId?: string;
    /** Only for a transfer to a lottery company: its message. */
    description?: string;
    /** What the bank's check of that message says. */
    checkStatus?: string;
  }
}

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
    getLotteryAccountInfos: {
      request: { header: { categoryCode: string } };
      answer: { lotteryAccountInfos?: OneOrMany<LotteryAccount> };
    };
    /** Returns the message as the bank will send it. */
    checkMessage: {
      request: Message & { header: { categoryCode: string; sourceType: string; sourceId: string } };
      answer: { checkStatus?: string; messageResponse?: string };
    };
    /** Returns who holds the account. */
    getCorebankCreditInfo: { request: Message & { header: { categoryCode: string } }; answer: { creditName?: string } };
    initTransactionTransfer: {
      request: { header: PaymentHeader & { businessProcess: "" }; accountTrans: Transfer; inputAmount?: number };
      answer: OpenedTransaction;
    };
    transferEwalletToBank: Commit;
    /** Returns a lottery's shop by its code. */
    inquiryVietLottPos: {
      request: { header: PaymentHeader; posId: string };
      answer: { posName?: string; posAddr?: string; phone?: string; transactionId?: string };
    };
    initVietLottTopup: { request: ShopTopUp; answer: OpenedTransaction };
    topupVietLott: { request: Commit["request"] & ShopTopUp; answer: Commit["answer"] };
  }
}

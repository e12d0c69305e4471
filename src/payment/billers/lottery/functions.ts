import type { Many } from "../../../core/values.ts";
import type { Commit, Opened, PaymentHeader, Provider } from "../../functions.ts";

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

interface ShopTopUp {
  header: PaymentHeader;
  accountTrans: { debitAccountNo: string; description?: string };
  amount: number;
  posId: string;
  transactionId: unknown;
}

declare module "../../functions.ts" {
  interface Bill {
    /** Of a shop, which stands in the place of a bill. */
    transactionId?: string;
    /** Of a transfer to a company: its message, and whether the bank lets that pass. */
    description?: string;
    checkStatus?: string;
  }
}

declare module "../../../backend/functions.ts" {
  interface BankFunctions {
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
    /** A lottery's shop, by its code. */
    inquiryVietLottPos: {
      ask: { header: PaymentHeader; posId: string };
      answer: { posName?: string; posAddr?: string; phone?: string; transactionId?: string };
    };
    initVietLottTopup: { ask: ShopTopUp; answer: Opened };
    topupVietLott: { ask: Commit["ask"] & ShopTopUp; answer: Commit["answer"] };
  }
}

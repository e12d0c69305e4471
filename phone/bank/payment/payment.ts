import { isInBook } from "../book/payees.ts";
import type { Desk } from "../desk.ts";
import type { Quote } from "../fees.ts";
import { debit, mustHold } from "../funds.ts";
import { type Initiated, initiate } from "../transactions.ts";

interface Paid {
  quote: Quote;
  debitAccountNo: string;
  providerCode: string;
  customerCode: string;
  /** What else happens once the money has moved. */
  done?(): void;
}

/** Opens a payment to a company, for what has been quoted. */
export function openPayment(desk: Desk, { quote, debitAccountNo, providerCode, customerCode, done }: Paid): Initiated {
  mustHold(desk, debitAccountNo, quote.total);
  return initiate(desk, quote.otpStatus, () => {
    debit(desk, debitAccountNo, quote.total);
    done?.();
    return { paymentStatus: isInBook(desk, providerCode, customerCode) ? "E" : "R" };
  });
}

import { checkAgreed, isSource } from "../agreed.ts";
import { isInBook } from "../book/payees.ts";
import { type Desk, Refusal } from "../desk.ts";
import type { Quote } from "../fees.ts";
import { debit, mustHold } from "../funds.ts";
import { type Initiated, initiate } from "../transactions.ts";
import { MINIMUMS } from "./billers.ts";

interface Paid {
  quote: Quote;
  debitAccountNo: string;
  customerCode: string;
  /** What else happens once the money has moved. */
  done?(): void;
}

/** Opens a payment to a company, for what has been quoted. */
export function openPayment(desk: Desk, { quote, debitAccountNo, customerCode, done }: Paid): Initiated {
  const { providerCode } = desk.header;
  checkAgreed(desk, { debitAccountNo: isSource(desk, debitAccountNo) });
  if (quote.amount < Number(MINIMUMS[providerCode] ?? 0)) {
    throw new Refusal("ZLV-0054", desk.say("Số tiền nhỏ hơn mức tối thiểu.", "The amount is below the minimum."));
  }
  mustHold(desk, debitAccountNo, quote.total);
  return initiate(desk, quote.otpStatus, () => {
    debit(desk, debitAccountNo, quote.total);
    done?.();
    // A bank account isn't a payee of the transaction book
    return { paymentStatus: providerCode && !isInBook(desk, providerCode, customerCode) ? "R" : "E" };
  });
}

import { isInBook } from "../book/payees.ts";
import { checkFields, isSource } from "../checks.ts";
import { type Desk, Refusal } from "../desk.ts";
import type { Quote } from "../fees.ts";
import { checkFunds, debit } from "../funds.ts";
import { type Initiated, initiate } from "../transactions.ts";
import { MINIMUMS } from "./billers.ts";

interface Paid {
  quote: Quote;
  debitAccountNo: string;
  customerCode: string;
  /** Runs once the money has been paid. */
  done?(): void;
}

/** Opens a payment to a company at the price that the customer was told. */
export function openPayment(desk: Desk, { quote, debitAccountNo, customerCode, done }: Paid): Initiated {
  const { providerCode } = desk.header;
  checkFields(desk, { debitAccountNo: isSource(desk, debitAccountNo) });
  if (quote.amount < Number(MINIMUMS[providerCode] ?? 0)) {
    throw new Refusal("ZLV-0054", desk.say("Số tiền nhỏ hơn mức tối thiểu.", "The amount is below the minimum."));
  }
  checkFunds(desk, debitAccountNo, quote.total);
  return initiate(desk, quote.otpStatus, () => {
    debit(desk, debitAccountNo, quote.total);
    done?.();
    // A payment without a company's code goes to a bank account, which can't be saved in the transaction book
    return { paymentStatus: providerCode && !isInBook(desk, providerCode, customerCode) ? "R" : "E" };
  });
}

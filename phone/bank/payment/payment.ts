import { isInBook } from "../book/bookEntries.ts";
import { checkFields, isSourceValid } from "../checks.ts";
import { Refusal, type RequestContext } from "../context.ts";
import type { Quote } from "../fees.ts";
import { checkBalance, debit } from "../funds.ts";
import { type OpenedTransaction, openTransaction } from "../transactions.ts";
import { MINIMUMS } from "./providers.ts";

interface Paid {
  quote: Quote;
  debitAccountNo: string;
  customerCode: string;
  /** Runs once the money has been paid. */
  done?(): void;
}

/** Opens a payment to a provider, at a price that `findQuote` has returned. */
export function openPayment(context: RequestContext, { quote, debitAccountNo, customerCode, done }: Paid): OpenedTransaction {
  const { providerCode } = context.header;
  checkFields(context, { debitAccountNo: isSourceValid(context, debitAccountNo) });
  if (quote.amount < Number(MINIMUMS[providerCode] ?? 0)) {
    throw new Refusal("ZLV-0054", context.say("Số tiền nhỏ hơn mức tối thiểu.", "The amount is below the minimum."));
  }
  checkBalance(context, debitAccountNo, quote.total);
  return openTransaction(context, quote.otpStatus, () => {
    debit(context, debitAccountNo, quote.total);
    done?.();
    // A payment without a provider's code goes to a bank account, which can't be saved in the transaction book
    return { paymentStatus: providerCode && !isInBook(context, providerCode, customerCode) ? "R" : "E" };
  });
}

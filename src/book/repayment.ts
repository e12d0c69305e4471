import { toArrayObject } from "../core/values.ts";
import { type Book, CARD_REPAYMENT } from "./book.ts";
import { change } from "./change.ts";
import type { BookEntry, BookHeader, Card } from "./functions.ts";

/** The request for all of the customer's credit cards. */
export const askForCards = () => ({ header: CARDS, productCode: CARD_REPAYMENT, _signature: "header" }) as const;

const CARDS = { productCode: CARD_REPAYMENT, categoryCode: "D_PAYBILL_CREDIT_CARD" } satisfies BookHeader;

/** On a cancellation: there is nothing to cancel. */
const NOT_REGISTERED = "CRD-18";

/** Ends the automatic repayment of an entry's card. True when none is left running. */
export async function cancelRepayment(book: Book, entry: BookEntry): Promise<boolean> {
  const cards = await change("getCreditCardList", askForCards());
  if (!cards.isDone) return false;
  const card = toArrayObject(cards.answer.listCard).find(({ cardId }) => cardId === entry.inputValue);
  const cancelled = await change("cancelRegisterAutoPayCreditCard", cancellation(book, entry, card), NOT_REGISTERED);
  return cancelled.isDone || cancelled.answer?.resultCode === NOT_REGISTERED;
}

const cancellation = ({ categoryCode }: Book, { sourceType, sourceValue }: BookEntry, card?: Card) => ({
  header: { productCode: CARD_REPAYMENT, categoryCode },
  productCode: CARD_REPAYMENT,
  cardAccount: card?.accountNumber,
  cardNumber: card?.cardNumber,
  customerNumber: card?.clientCode,
  directAccount: null,
  sourceType,
  sourceValue,
});

import { state } from "../core/state.ts";
import { toArrayObject } from "../core/values.ts";
import { confirm } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import type { Instruction } from "./automatic.ts";
import { type Book, CARD_REPAYMENT } from "./book.ts";
import { change } from "./change.ts";
import { forCards } from "./creditCards.ts";
import type { BookEntry, Card } from "./functions.ts";

/** At a registration: the bank repays the card already. At a cancellation, it doesn't. */
const IN_THE_WAY = ["CRD-18", "ESB-225"];
const NOT_REGISTERED = ["CRD-18"];

/**
 * Has the bank repay a card each month. Where it does so already, by an order given at the counter, the customer is asked whether
 * to replace that; of a card that is in the book they know.
 */
export async function registerRepayment(
  book: Book,
  card: Card,
  instruction: Instruction,
  isInBook: boolean,
): Promise<"new" | "replaced" | undefined> {
  let directAccount = instruction.source?.sourceObjectNumber;
  if (!directAccount) {
    const wallets = await askWallets(book);
    if (!wallets.isDone) return undefined;
    const primary = toArrayObject(wallets.answer.customerAccount).find(({ account }) => account.primaryAccount === "1");
    directAccount = primary?.account.accountNo;
  }
  const send = (reNew: "0" | "1") =>
    change(
      "registerAutoPayCreditCard",
      { ...registration(book, card, instruction), directAccount, reNew },
      reNew === "0" ? IN_THE_WAY : [],
    );
  if (!isInBook) {
    const first = await send("0");
    if (first.isDone) return "new";
    if (!IN_THE_WAY.includes(String(first.answer?.resultCode)) || !(await agreesToReplace())) return undefined;
  }
  return (await send("1")).isDone ? "replaced" : undefined;
}

function registration({ categoryCode }: Book, card: Card, { source, rule }: Instruction) {
  const { sourceType, sourceId, sourceObjectNumber: sourceValues } = source ?? {};
  return {
    header: { productCode: CARD_REPAYMENT, categoryCode, sourceType, sourceId, sourceValues },
    ...numbersOf(card),
    cardId: card.cardId,
    cardMask: card.cardMask,
    inputValue: card.cardNumber,
    paymentAmountAlgo: rule,
    lastValue: rule,
  };
}

const numbersOf = (card?: Card) => ({
  productCode: CARD_REPAYMENT,
  cardNumber: card?.cardNumber,
  cardAccount: card?.accountNumber,
  customerNumber: card?.clientCode,
});

function askWallets({ categoryCode }: Book) {
  const header = { categoryCode, productCode: CARD_REPAYMENT, sourceType: "", providerCode: "" };
  return change("getCustomerAccount", { header, customerNo: state.CUSTOMER_INFO.customerNo });
}

const agreesToReplace = () =>
  new Promise<boolean>((answer) =>
    confirm(getText("auto_payment.updateAutoPayment"), {
      label: getText("common.agree"),
      handler: () => answer(true),
      handlerClose: () => answer(false),
    }),
  );

/** Ends the automatic repayment of an entry's card. True when none is left running. */
export async function cancelRepayment(
  { categoryCode }: Book,
  { inputValue, sourceType, sourceValue }: BookEntry,
): Promise<boolean> {
  const cards = await change("getCreditCardList", forCards());
  if (!cards.isDone) return false;
  const card = toArrayObject(cards.answer.listCard).find(({ cardId }) => cardId === inputValue);
  const header = { productCode: CARD_REPAYMENT, categoryCode };
  const ask = { header, ...numbersOf(card), directAccount: null, sourceType, sourceValue };
  const cancelled = await change("cancelRegisterAutoPayCreditCard", ask, NOT_REGISTERED);
  return cancelled.isDone || NOT_REGISTERED.includes(String(cancelled.answer?.resultCode));
}

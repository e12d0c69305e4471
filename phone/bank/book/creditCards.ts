import type { Card, RepaymentRule } from "../../../src/book/functions.ts";
import { type Desk, type Handlers, Refusal } from "../desk.ts";
import { part, type Store } from "../store.ts";

interface CreditCard extends Card {
  /** How the bank repays it by itself, and from which account. */
  repaid?: { from: string; rule: RepaymentRule };
}

/** Two to use, one of them registered at the counter; and one of each that can't be used. */
const cardsOf = part<CreditCard[]>(({ customer }) => {
  if (!customer.cardNumber) return [];
  const card = (cardId: string, cardNumber: string, name: string, more: Partial<CreditCard> = {}): CreditCard => ({
    cardId,
    cardNumber,
    cardMask: `${cardNumber.slice(0, 4)} **** **** ${cardNumber.slice(-4)}`,
    description: `${name} *${cardNumber.slice(-4)}`,
    cardType: "CREDIT",
    cardStatus: "CSTS01",
    accountNumber: `77${cardId}`,
    clientCode: "000412",
    ...more,
  });
  return [
    card("880011", "4890120033445566", "Quorvane Platinum"),
    card("880012", "5310120099881234", "Quorvane Cashback", {
      repaid: { from: customer.bankAccount ?? "", rule: "POAA0001" },
    }),
    card("880013", "4890120055667788", "Quorvane Travel", { cardStatus: "CSTS12" }),
    card("880014", "4890120011112222", "Quorvane Classic", { cardStatus: "CARD_CLOSE" }),
    card("880015", customer.cardNumber, "Quorvane Debit", { cardType: "OTHER" }),
  ];
});

/** The numbers of the cards that the bank repays by itself. */
export const repaidCards = (store: Store): string[] =>
  cardsOf(store).flatMap(({ repaid, cardNumber }) => (repaid ? [cardNumber] : []));

export const creditCards: Handlers<
  "getCreditCardList" | "inquiryCreditCardInfo" | "registerAutoPayCreditCard" | "cancelRegisterAutoPayCreditCard"
> = {
  getCreditCardList(_, desk) {
    desk.checkSignature();
    return { listCard: cardsOf(desk.store).map(({ repaid, ...card }) => card) };
  },

  inquiryCreditCardInfo({ cardNumber }, desk) {
    desk.checkSignature(cardNumber);
    const { repaid, description, ...card } = cardWith(desk, ({ cardId }) => cardId === cardNumber);
    return card;
  },

  registerAutoPayCreditCard({ cardNumber, directAccount, paymentAmountAlgo, reNew }, desk) {
    const card = cardWith(desk, (one) => one.cardNumber === cardNumber);
    if (card.repaid && reNew !== "1") {
      throw new Refusal(
        "CRD-18",
        desk.say("Thẻ đã được đăng ký trích nợ tự động.", "This card is repaid automatically already."),
      );
    }
    card.repaid = { from: directAccount ?? desk.store.customer.userName, rule: paymentAmountAlgo };
    return {};
  },

  cancelRegisterAutoPayCreditCard({ cardNumber }, desk) {
    const card = cardsOf(desk.store).find((one) => one.cardNumber === cardNumber);
    if (!card?.repaid) {
      throw new Refusal("CRD-18", desk.say("Thẻ chưa đăng ký trích nợ tự động.", "This card isn't repaid automatically."));
    }
    card.repaid = undefined;
    return {};
  },
};

function cardWith(desk: Desk, fits: (card: CreditCard) => boolean): CreditCard {
  const card = cardsOf(desk.store).find(fits);
  if (card) return card;
  throw new Refusal("CRD-01", desk.say("Không tìm thấy thẻ.", "There is no such card."));
}

import type { Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { loadHome } from "../../screen/pages/home.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_REPAYMENT } from "../book.ts";
import type { BookHeader, Card } from "../functions.ts";

const header = { productCode: CARD_REPAYMENT, categoryCode: "D_PAYBILL_CREDIT_CARD" } satisfies BookHeader;

/** The request for all of the customer's cards. */
export const forCards = () => ({ header, productCode: CARD_REPAYMENT }) as const;

/** The request for one that may no longer be among them. */
export const forCard = ({ categoryCode }: Book, cardId: string) => ({
  header: { categoryCode },
  cardNumber: cardId,
});

const NOT_ACTIVATED = "CSTS12";
const CLOSED = "CARD_CLOSE";

export const isActivated = ({ cardStatus }: Card): boolean => cardStatus !== NOT_ACTIVATED;

/**
 * Gives the cards that can be repaid automatically, and the one that is named, whatever has become of it. Without any, the customer
 * hears why and goes home.
 */
export function askCards(
  visit: Visit,
  book: Book,
  isNamed: (card: Card) => boolean,
  done: (usable: Card[], named: Card | undefined, all: Card[]) => void,
): void {
  visit.ask("getCreditCardList", forCards(), {
    signed: [],
    about: "cards",
    done({ listCard }) {
      const all = toArrayObject(listCard);
      const isUsable = (card: Card) => book.screen.cards.takes(card) && isActivated(card) && card.cardStatus !== CLOSED;
      const usable = all.filter((card) => isUsable(card) || isNamed(card));
      const named = usable.find(isNamed);
      if (usable.length > 0) done(usable, named, all);
      else popUp(getText(whyNone(all)), { handler: loadHome });
    },
  });
}

export function whyNone(cards: Card[]): TextKey {
  const isSome = (status: string) => cards.some(({ cardStatus }) => cardStatus === status);
  if (isSome(NOT_ACTIVATED)) return isSome(CLOSED) ? "auto_payment.checkInfoCard" : "auto_payment.notActiveCredit";
  return isSome(CLOSED) ? "auto_payment.closeCredit" : "auto_payment.creditQVB";
}

export const nameOfCard = ({ description, cardMask }: Card): string => description || cardMask;

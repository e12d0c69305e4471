import { isSuccess } from "../../backend/failures.ts";
import type { Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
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

/** What is offered, chosen and said on one way to the choice of a card. */
export interface CardWay {
  label(card: Card): string;
  /** Whether the card that native or an entry names is offered although it is closed or has yet to be activated. */
  keepsNamed(card: Card): boolean;
  /** Whether the bank is asked for a named card that isn't offered. It may no longer be among the customer's at all. */
  looksUp: boolean;
  /** Whether the first card is chosen where no named one is. */
  startsWithFirst: boolean;
  /** Tells that there is no card to offer, and leads home. */
  tellNone(all: Card[]): void;
  /** In place of the bank's own words on a list that comes with a question. Such a list isn't used. */
  unconfirmed?: TextKey;
}

export type OfferedCard = Card & { label: string };

export interface CardChoice {
  cards: OfferedCard[];
  card?: OfferedCard;
}

/** Gives the cards that can be repaid automatically, and the one that the form starts with. */
export function askCards(
  visit: Visit,
  book: Book,
  way: CardWay,
  namedId: string | undefined,
  done: (choice: CardChoice) => void,
): void {
  const isNamed = ({ cardId }: Card) => cardId === namedId;
  const isUsable = (card: Card) => isActivated(card) && card.cardStatus !== CLOSED;
  const isOffered = (card: Card) => book.screen.cards.takes(card) && (isUsable(card) || (isNamed(card) && way.keepsNamed(card)));
  const labelled = (card: Card) => ({ ...card, label: way.label(card) });
  visit.ask("getCreditCardList", forCards(), {
    signed: [],
    about: "cards",
    done({ listCard, resultCode, resultDesc }) {
      if (!isSuccess(resultCode)) return popUp(way.unconfirmed ? getText(way.unconfirmed) : resultDesc);
      const all = toArrayObject(listCard);
      const cards = all.filter(isOffered).map(labelled);
      if (cards.length === 0) return way.tellNone(all);
      const card = cards.find(isNamed) ?? (way.startsWithFirst ? cards[0] : undefined);
      if (card || !namedId || !way.looksUp) return done({ cards, card });
      visit.ask("inquiryCreditCardInfo", forCard(book, namedId), {
        signed: [namedId],
        done: (found) => done({ cards, card: labelled(found) }),
        failed: () => done({ cards }),
      });
    },
  });
}

export function whyNone(cards: Card[]): TextKey {
  const isSome = (status: string) => cards.some(({ cardStatus }) => cardStatus === status);
  if (isSome(NOT_ACTIVATED)) return isSome(CLOSED) ? "auto_payment.checkInfoCard" : "auto_payment.notActiveCredit";
  return isSome(CLOSED) ? "auto_payment.closeCredit" : "auto_payment.creditQVB";
}

import { isSuccess } from "../../backend/failures.ts";
import type { Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT } from "../book.ts";
import type { BookHeader, Card, KnownCards } from "../functions.ts";

const header = { productCode: CARD_REPAYMENT, categoryCode: CARD_GROUP } satisfies BookHeader;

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
  /** By what the whole book lists a card. */
  label?: "description" | "cardMask";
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

/** A card as the whole book lists it. */
type ListedCard = Card & { value?: string; label_item?: string };

export interface CardChoice {
  cards: ListedCard[];
  card?: ListedCard;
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
  const listed = (card: Card) => (way.label ? { ...card, value: card.cardNumber, label_item: card[way.label] } : card);
  visit.ask("getCreditCardList", forCards(), {
    signed: [],
    about: "cards",
    done({ listCard, resultCode, resultDesc }) {
      if (!isSuccess(resultCode)) return popUp(way.unconfirmed ? getText(way.unconfirmed) : resultDesc);
      const all = toArrayObject(listCard);
      const cards = all.filter(isOffered).map(listed);
      if (cards.length === 0) return way.tellNone(all);
      book.cards = { listCard: cards, active: summaryOf(all) };
      const card = cards.find(isNamed) ?? (way.startsWithFirst ? cards[0] : undefined);
      if (card || !namedId || !way.looksUp) return done({ cards, card });
      visit.ask("inquiryCreditCardInfo", forCard(book, namedId), {
        signed: [namedId],
        done: (card) => done({ cards, card }),
        failed: () => done({ cards }),
      });
    },
  });
}

/** As the list has it, and as the customer knows it. */
export const nameOfCard = ({ label_item, description, cardMask }: ListedCard): string => label_item || description || cardMask;

/** Why none can be repaid. */
const WHY_NONE = {
  "0": "auto_payment.creditQVB",
  CSTS12: "auto_payment.notActiveCredit",
  "0|CARD_CLOSE": "auto_payment.closeCredit",
  "CSTS12|CARD_CLOSE": "auto_payment.checkInfoCard",
} satisfies Record<KnownCards["active"], TextKey>;

export const whyNone = (cards: Card[]): TextKey => WHY_NONE[summaryOf(cards)];

function summaryOf(cards: Card[]): KnownCards["active"] {
  const isSome = (status: string) => cards.some(({ cardStatus }) => cardStatus === status);
  const first = isSome(NOT_ACTIVATED) ? NOT_ACTIVATED : "0";
  return isSome(CLOSED) ? `${first}|${CLOSED}` : first;
}

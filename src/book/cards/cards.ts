import { isSuccess } from "../../backend/failures.ts";
import type { Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT } from "../book.ts";
import type { BookHeader, Card, KnownCards } from "../functions.ts";

const header = { productCode: CARD_REPAYMENT, categoryCode: CARD_GROUP } satisfies BookHeader;

/** Makes the request for all of the customer's cards. */
export const cardsRequest = () => ({ header, productCode: CARD_REPAYMENT }) as const;

/** Makes the request for a single card, which may no longer be in the customer's list. */
export const cardRequest = ({ categoryCode }: Book, cardId: string) => ({
  header: { categoryCode },
  cardNumber: cardId,
});

const NOT_ACTIVATED = "CSTS12";
const CLOSED = "CARD_CLOSE";

export const isActivated = ({ cardStatus }: Card): boolean => cardStatus !== NOT_ACTIVATED;

/** Which cards a form offers, which one it starts with, and what the customer reads if there is none. */
export interface CardPickerRules {
  /** The field that the whole book's form shows as a card's name. */
  label?: "description" | "cardMask";
  /** True when the card that native or an entry names is offered even if it is closed or not activated yet. */
  keepsNamed(card: Card): boolean;
  /** True when the bank is asked for a named card that isn't offered. The customer's list may no longer have it. */
  looksUp: boolean;
  /** True when the first card is chosen if the named one isn't there, or none is named. */
  startsWithFirst: boolean;
  /** Shows that there is no card to offer, and goes home. */
  tellNone(all: Card[]): void;
  /** The text for a list that comes with a question, in place of the bank's own. Such a list isn't used. */
  unconfirmed?: TextKey;
}

/** A card with its label and value in the whole book's form. */
type ListedCard = Card & { value?: string; label_item?: string };

export interface CardChoice {
  cards: ListedCard[];
  /** The card that the form starts with. Undefined when the customer has to choose one. */
  card?: ListedCard;
}

/**
 * Asks the bank for the cards that can be repaid automatically, and picks the one that the form starts with. If there is none to offer,
 * tells the customer and doesn't run `done`.
 */
export function fetchCards(
  visit: Visit,
  book: Book,
  rules: CardPickerRules,
  namedId: string | undefined,
  done: (choice: CardChoice) => void,
): void {
  const isNamed = ({ cardId }: Card) => cardId === namedId;
  const isUsable = (card: Card) => isActivated(card) && card.cardStatus !== CLOSED;
  const isOffered = (card: Card) =>
    book.screen.cards.takes(card) && (isUsable(card) || (isNamed(card) && rules.keepsNamed(card)));
  const listed = (card: Card) => (rules.label ? { ...card, value: card.cardNumber, label_item: card[rules.label] } : card);
  visit.ask("getCreditCardList", cardsRequest(), {
    signed: [],
    about: "cards",
    done({ listCard, resultCode, resultDesc }) {
      if (!isSuccess(resultCode)) return popUp(rules.unconfirmed ? getText(rules.unconfirmed) : resultDesc);
      const all = toArrayObject(listCard);
      const cards = all.filter(isOffered).map(listed);
      if (cards.length === 0) return rules.tellNone(all);
      book.cards = { listCard: cards, active: summarizeStatuses(all) };
      const card = cards.find(isNamed) ?? (rules.startsWithFirst ? cards[0] : undefined);
      if (card || !namedId || !rules.looksUp) return done({ cards, card });
      visit.ask("inquiryCreditCardInfo", cardRequest(book, namedId), {
        signed: [namedId],
        done: (card) => done({ cards, card }),
        failed: () => done({ cards }),
      });
    },
  });
}

/** Returns the name of a card for the customer: its label in the list, its description, or its masked number. */
export const cardLabel = ({ label_item, description, cardMask }: ListedCard): string => label_item || description || cardMask;

/** The texts on why the customer has no card that can be repaid. */
const NO_CARD_TEXTS = {
  "0": "auto_payment.creditQVB",
  CSTS12: "auto_payment.notActiveCredit",
  "0|CARD_CLOSE": "auto_payment.closeCredit",
  "CSTS12|CARD_CLOSE": "auto_payment.checkInfoCard",
} satisfies Record<KnownCards["active"], TextKey>;

/** Returns the text on why none of the customer's cards can be repaid. */
export const noCardText = (cards: Card[]): TextKey => NO_CARD_TEXTS[summarizeStatuses(cards)];

function summarizeStatuses(cards: Card[]): KnownCards["active"] {
  const isSome = (status: string) => cards.some(({ cardStatus }) => cardStatus === status);
  const first = isSome(NOT_ACTIVATED) ? NOT_ACTIVATED : "0";
  return isSome(CLOSED) ? `${first}|${CLOSED}` : first;
}

import { isSuccess } from "../../backend/failures.ts";
import type { Visit } from "../../backend/visit.ts";
import { toArray } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT } from "../book.ts";
import type { BookHeader, Card, KnownCards } from "../functions.ts";

const header = { productCode: CARD_REPAYMENT, categoryCode: CARD_GROUP } satisfies BookHeader;

/** Returns the request of `getCreditCardList`, which lists the customer's cards. */
export const makeCardListRequest = () => ({ header, productCode: CARD_REPAYMENT }) as const;

/** Returns the request of `inquiryCreditCardInfo`, which finds a credit card by its id, even if `getCreditCardList` lacks it. */
export const makeCardRequest = ({ categoryCode }: Book, cardId: string) => ({ header: { categoryCode }, cardNumber: cardId });

const NOT_ACTIVATED = "CSTS12";
const CLOSED = "CARD_CLOSE";

/** True unless the card has yet to be activated. A closed card counts as activated. */
export const isActivated = ({ cardStatus }: Card): boolean => cardStatus !== NOT_ACTIVATED;

/** True for a card that the customer can pick. Others, such as debit cards, are only offered if native or the entry names them. */
export const canBePicked = ({ cardType }: Card): boolean => cardType !== "OTHER";

/** Which cards a form offers, and which one is chosen at first. The preferred card is the one that native or the entry names. */
export interface CardPickerRules {
  /** The field by which the form names a card. By default its description or, without one, its masked number. */
  label?: "description" | "cardMask";
  /** True when the preferred card is offered even though it is closed or not activated yet. */
  offersPreferred(card: Card): boolean;
  /** True when the bank is asked for a preferred card that isn't offered, as its list may no longer have the card. */
  fetchesUnlisted: boolean;
  /** True when the first card is chosen if no preferred card is offered. */
  startsWithFirst: boolean;
  /** Tells the customer that there is no card to offer, and goes home. Gets the credit cards that the bank has listed. */
  showNoCard(cards: Card[]): void;
  /** Replaces the bank's text when the bank sends the list only after a question to the customer. Such a list isn't used. */
  unconfirmedText?: TextKey;
}

/** A card with its label and value in the whole book's form. */
type ListedCard = Card & { value?: string; label_item?: string };

export interface CardChoice {
  cards: ListedCard[];
  /** The chosen card. Undefined while the customer has yet to choose one. */
  card?: ListedCard;
}

/**
 * Asks the bank which credit cards a form can offer, and chooses the card with the id `preferredId` if possible. If not, `rules` say
 * whether the first card is chosen or none, so `done` may get no `card`. If there is no card to choose, only tells the customer.
 */
export function fetchCards(
  visit: Visit,
  book: Book,
  rules: CardPickerRules,
  preferredId: string | undefined,
  done: (choice: CardChoice) => void,
): void {
  const isPreferred = ({ cardId }: Card) => cardId === preferredId;
  const isUsable = (card: Card) => isActivated(card) && card.cardStatus !== CLOSED;
  const isOffered = (card: Card) =>
    book.screen.cardRules.accepts(card) && (isUsable(card) || (isPreferred(card) && rules.offersPreferred(card)));
  const addLabel = (card: Card) => (rules.label ? { ...card, value: card.cardNumber, label_item: card[rules.label] } : card);
  visit.ask("getCreditCardList", makeCardListRequest(), {
    signed: [],
    topic: "cards",
    done({ listCard, resultCode, resultDesc }) {
      if (!isSuccess(resultCode)) return popUp(rules.unconfirmedText ? getText(rules.unconfirmedText) : resultDesc);
      const all = toArray(listCard);
      const cards = all.filter(isOffered).map(addLabel);
      const card = cards.find(isPreferred) ?? (rules.startsWithFirst ? cards[0] : undefined);
      const unlistedId = !card && cards.length > 0 && rules.fetchesUnlisted ? preferredId : undefined;
      // A form without a chosen card opens only if the customer can pick one
      const canOpen = Boolean(card) || cards.some(canBePicked);
      if (!canOpen && !unlistedId) return rules.showNoCard(all.filter(canBePicked));

      book.cards = { listCard: cards, active: summarizeStatuses(all) };
      if (!unlistedId) return done({ cards, card });
      visit.ask("inquiryCreditCardInfo", makeCardRequest(book, unlistedId), {
        signed: [unlistedId],
        done: (card) => done({ cards, card }),
        failed: () => canOpen && done({ cards }),
      });
    },
  });
}

/** Returns the name by which the customer sees a card: its label in the list, its description or its masked number. */
export const cardLabel = ({ label_item, description, cardMask }: ListedCard): string => label_item || description || cardMask;

/** The texts on why the customer has no card that can be repaid automatically. */
const NO_CARD_TEXTS = {
  "0": "auto_payment.creditQVB",
  CSTS12: "auto_payment.notActiveCredit",
  "0|CARD_CLOSE": "auto_payment.closeCredit",
  "CSTS12|CARD_CLOSE": "auto_payment.checkInfoCard",
} satisfies Record<KnownCards["active"], TextKey>;

/** Returns the text on why none of the customer's cards can be repaid automatically. */
export const noCardText = (cards: Card[]): TextKey => NO_CARD_TEXTS[summarizeStatuses(cards)];

function summarizeStatuses(cards: Card[]): KnownCards["active"] {
  const hasCard = (status: string) => cards.some(({ cardStatus }) => cardStatus === status);
  const first = hasCard(NOT_ACTIVATED) ? NOT_ACTIVATED : "0";
  return hasCard(CLOSED) ? `${first}|${CLOSED}` : first;
}

import { tellFailure } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_REPAYMENT, isCard } from "../book.ts";
import { askCards, forCard, isActivated } from "../cards/cards.ts";
import type { BookEntry, Card, ServiceGroup } from "../functions.ts";
import { onlyOne, openPayeeForm } from "./form.ts";

/** Opens the form with a payee of the book. The bank may have stopped to pay its biller automatically. */
export function openPayee(book: Book, entry: BookEntry, isFixed = false): void {
  const { productCode = "", productName = "", inputValue = "", billType } = entry;
  const providerName = entry.providerName || productName;
  const providerCode = isCard(entry) ? CARD_REPAYMENT : productCode;
  const header = { productCode, providerCode, categoryCode: book.categoryCode, sourceType: "", sourceValue: "" };
  askGroup(book, productCode, (group) => {
    const open = (isStandingOrder: "0" | "1") => {
      const payee = { group, biller: { providerCode, providerName, billType, isStandingOrder } };
      if (!isCard(entry)) return openPayeeForm(book, payee, entry);
      withCards(book, inputValue, true, (cards, card) => openPayeeForm(book, { ...payee, cards, card }, entry, isFixed));
    };
    book.visit.ask(
      "checkExistStandingOrder",
      { header, productCode, inputValue },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done: () => open("1"),
        failed(answer, problem) {
          if (NOT_SUPPORTED.includes(answer?.resultCode)) open("0");
          else tellFailure(answer, problem);
        },
      },
    );
  });
}

const NOT_SUPPORTED: unknown[] = ["404", "NotFound"];

/** Opens the whole book's form for a card that isn't in the book yet. */
export function addNamedCard(book: Book, cardId: string): void {
  askGroup(book, CARD_REPAYMENT, (group) =>
    book.visit.ask(
      "getListProviderStandingOrder",
      { header: { categoryCode: group.categoryCode, sourceType: "" } },
      {
        done({ providerList }) {
          const biller = toArrayObject(providerList).find(({ providerCode }) => providerCode === CARD_REPAYMENT);
          if (!biller) return popUp(getText("p.providerNull"));
          withCards(book, cardId, false, (cards, card) => openPayeeForm(book, { group, biller, cards, card }, undefined, true));
        },
      },
    ),
  );
}

const askGroup = (book: Book, productCode: string, done: (group: ServiceGroup) => void) =>
  book.visit.ask("findProductCategoryCode", { productCode }, { done });

/** Opens the form of the screen that is about cards alone. */
export function openCard(book: Book, cardId?: string, entry?: BookEntry): void {
  const biller = { providerCode: CARD_REPAYMENT, providerName: "", isStandingOrder: "1" };
  withCards(book, cardId, Boolean(entry), (cards, card) => openPayeeForm(book, { biller, cards, card }, entry, true));
}

/**
 * Also finds a card of the book that is no longer in the customer's list. One that has yet to be activated can't be repaid: the
 * customer chooses another for its entry.
 */
function withCards(book: Book, cardId: string | undefined, isInBook: boolean, done: (cards: Card[], card?: Card) => void): void {
  const isIt = (card: Card) => card.cardId === cardId;
  const isNamed = (card: Card) => isIt(card) && (!isInBook || book.screen.cards.showsInactive || isActivated(card));
  askCards(book.visit, book, isNamed, (cards, named, all) => {
    if (named || !cardId) return done(cards, named ?? onlyOne(cards));
    if (!isInBook || all.some(isIt)) return done(cards);
    book.visit.ask("inquiryCreditCardInfo", forCard(book, cardId), {
      signed: [cardId],
      done: (card) => done([...cards, card], card),
      failed: () => done(cards),
    });
  });
}

import { showFailure } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { toArray } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT, isCardEntry } from "../book.ts";
import { fetchCards } from "../cards/cards.ts";
import { CARD_PICKER_RULES } from "../cards/pickerRules.ts";
import type { BookEntry, ServiceGroup } from "../functions.ts";
import { openPayeeForm } from "./form.ts";

/** Opens the form to change a payee of the book. With `mustStayCard`, the customer can replace a credit card only by another card. */
export function openSavedPayeeForm(book: Book, entry: BookEntry, mustStayCard = false): void {
  const { productCode = "", productName = "", inputValue = "", billType } = entry;
  const providerName = entry.providerName || productName;
  const providerCode = isCardEntry(entry) ? CARD_REPAYMENT : productCode;
  const header = { productCode, categoryCode: book.categoryCode, sourceType: "", sourceValues: "" };
  const open = (group: ServiceGroup, isStandingOrder: "0" | "1") => {
    const payee = { group, provider: { providerCode, providerName, billType, isStandingOrder }, name: productName };
    if (!isCardEntry(entry)) return openPayeeForm(book, payee, entry);
    fetchCards(book.visit, book, CARD_PICKER_RULES.savedCard, inputValue, (choice) =>
      openPayeeForm(book, { ...payee, ...choice }, entry, mustStayCard),
    );
  };
  const checkSupport = (group: ServiceGroup) =>
    book.visit.ask(
      "checkExistStandingOrder",
      { header, productCode, inputValue },
      {
        dialog: DIALOG_MODE.HIDDEN,
        done: () => open(group, "1"),
        failed(answer, problem) {
          if (NOT_SUPPORTED.includes(answer?.resultCode)) open(group, "0");
          else showFailure(answer, problem);
        },
      },
    );
  book.visit.ask("findProductCategoryCode", { productCode }, { done: checkSupport });
}

const NOT_SUPPORTED: unknown[] = ["404", "NotFound"];

/**
 * Opens the form to add one of the customer's credit cards to the transaction book. The card with the id `cardId` is chosen at first or, if
 * the form doesn't offer that, the first card.
 */
export function openNewCardForm(book: Book, cardId: string): void {
  const { visit } = book;
  const group = { categoryCode: CARD_GROUP, categoryName: getText("bankService.accountEnqueryStatement.creditcard") };
  fetchCards(visit, book, CARD_PICKER_RULES.openedByNative, cardId, (choice) =>
    visit.ask(
      "getListProviderStandingOrder",
      { header: { categoryCode: CARD_GROUP, sourceType: "" } },
      {
        done({ providerList }) {
          const providers = toArray(providerList);
          if (providers.length === 0) return popUp(getText("p.providerNull"));
          const { providerName = "" } = providers.find(({ providerCode }) => providerCode === CARD_REPAYMENT) ?? {};
          const provider = { providerCode: CARD_REPAYMENT, providerName, isStandingOrder: "1" };
          openPayeeForm(book, { group, provider, ...choice }, undefined, true);
        },
      },
    ),
  );
}

/**
 * Opens the form of the screen that shows only credit cards, to add one of the customer's cards or to change `entry`. The card with the id
 * `cardId` is chosen at first, or none without it. To change an entry, pass its card's id, which is `entry.inputValue`.
 */
export function openCardsOnlyForm(book: Book, cardId: string | undefined, entry?: BookEntry): void {
  const provider = { providerCode: CARD_REPAYMENT, providerName: "", isStandingOrder: "1" };
  const rules = entry ? CARD_PICKER_RULES.cardsOnlySaved : CARD_PICKER_RULES.cardsOnlyNew;
  fetchCards(book.visit, book, rules, cardId, (choice) => openPayeeForm(book, { provider, ...choice }, entry, true));
}

import { showFailure } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT, isCardEntry } from "../book.ts";
import { fetchCards } from "../cards/cards.ts";
import { CARD_PICKER_RULES } from "../cards/pickerRules.ts";
import type { BookEntry, ServiceGroup } from "../functions.ts";
import { openPayeeForm } from "./form.ts";

/** Opens the form with a payee's entry, once the bank has said whether it can still pay the biller automatically. */
export function openPayeeEntry(book: Book, entry: BookEntry, isServiceFixed = false): void {
  const { productCode = "", productName = "", inputValue = "", billType } = entry;
  const providerName = entry.providerName || productName;
  const providerCode = isCardEntry(entry) ? CARD_REPAYMENT : productCode;
  const header = { productCode, categoryCode: book.categoryCode, sourceType: "", sourceValues: "" };
  const open = (group: ServiceGroup, isStandingOrder: "0" | "1") => {
    const payee = { group, biller: { providerCode, providerName, billType, isStandingOrder }, name: productName };
    if (!isCardEntry(entry)) return openPayeeForm(book, payee, entry);
    fetchCards(book.visit, book, CARD_PICKER_RULES.edited, inputValue, (choice) =>
      openPayeeForm(book, { ...payee, ...choice }, entry, isServiceFixed),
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

/** Opens the whole book's form for a card that isn't in the book yet. It offers automatic repayment whatever the bank's lists say. */
export function openNewCardForm(book: Book, cardId: string): void {
  const { visit } = book;
  const group = { categoryCode: CARD_GROUP, categoryName: getText("bankService.accountEnqueryStatement.creditcard") };
  fetchCards(visit, book, CARD_PICKER_RULES.named, cardId, (choice) =>
    visit.ask(
      "getListProviderStandingOrder",
      { header: { categoryCode: CARD_GROUP, sourceType: "" } },
      {
        done({ providerList }) {
          const billers = toArrayObject(providerList);
          if (billers.length === 0) return popUp(getText("p.providerNull"));
          const { providerName = "" } = billers.find(({ providerCode }) => providerCode === CARD_REPAYMENT) ?? {};
          const biller = { providerCode: CARD_REPAYMENT, providerName, isStandingOrder: "1" };
          openPayeeForm(book, { group, biller, ...choice }, undefined, true);
        },
      },
    ),
  );
}

/** Opens the form of the cards-only screen: for a new card, or with a card's entry. */
export function openCardsOnlyForm(book: Book, cardId?: string, entry?: BookEntry): void {
  const biller = { providerCode: CARD_REPAYMENT, providerName: "", isStandingOrder: "1" };
  const rules = entry ? CARD_PICKER_RULES.editedAlone : CARD_PICKER_RULES.addedAlone;
  fetchCards(book.visit, book, rules, cardId, (choice) => openPayeeForm(book, { biller, ...choice }, entry, true));
}

import { showFailure } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_GROUP, CARD_REPAYMENT, isCard } from "../book.ts";
import { askCards } from "../cards/cards.ts";
import { CARD_WAYS } from "../cards/ways.ts";
import type { BookEntry, ServiceGroup } from "../functions.ts";
import { openPayeeForm } from "./form.ts";

/** Opens the form with a payee of the book. The bank may have stopped to pay its biller automatically. */
export function openPayee(book: Book, entry: BookEntry, isFixed = false): void {
  const { productCode = "", productName = "", inputValue = "", billType } = entry;
  const providerName = entry.providerName || productName;
  const providerCode = isCard(entry) ? CARD_REPAYMENT : productCode;
  const header = { productCode, categoryCode: book.categoryCode, sourceType: "", sourceValues: "" };
  const open = (group: ServiceGroup, isStandingOrder: "0" | "1") => {
    const payee = { group, biller: { providerCode, providerName, billType, isStandingOrder }, name: productName };
    if (!isCard(entry)) return openPayeeForm(book, payee, entry);
    askCards(book.visit, book, CARD_WAYS.edited, inputValue, (choice) =>
      openPayeeForm(book, { ...payee, ...choice }, entry, isFixed),
    );
  };
  const askSupport = (group: ServiceGroup) =>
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
  book.visit.ask("findProductCategoryCode", { productCode }, { done: askSupport });
}

const NOT_SUPPORTED: unknown[] = ["404", "NotFound"];

/** Opens the whole book's form for a card that isn't in the book yet. Whatever the lists say, the bank repays its own cards. */
export function addNamedCard(book: Book, cardId: string): void {
  const { visit } = book;
  const group = { categoryCode: CARD_GROUP, categoryName: getText("bankService.accountEnqueryStatement.creditcard") };
  askCards(visit, book, CARD_WAYS.named, cardId, (choice) =>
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

/** Opens the form of the screen that is about cards alone. */
export function openCard(book: Book, cardId?: string, entry?: BookEntry): void {
  const biller = { providerCode: CARD_REPAYMENT, providerName: "", isStandingOrder: "1" };
  const way = entry ? CARD_WAYS.editedAlone : CARD_WAYS.addedAlone;
  askCards(book.visit, book, way, cardId, (choice) => openPayeeForm(book, { biller, ...choice }, entry, true));
}

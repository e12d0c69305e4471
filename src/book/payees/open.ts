import { tellFailure } from "../../backend/failures.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, CARD_REPAYMENT, isCard } from "../book.ts";
import { askCards } from "../cards/cards.ts";
import { CARD_WAYS } from "../cards/ways.ts";
import type { BookEntry, ServiceGroup } from "../functions.ts";
import { openPayeeForm } from "./form.ts";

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
      askCards(book.visit, book, CARD_WAYS.edited, inputValue, (choice) =>
        openPayeeForm(book, { ...payee, ...choice }, entry, isFixed),
      );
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
          askCards(book.visit, book, CARD_WAYS.named, cardId, (choice) =>
            openPayeeForm(book, { group, biller, ...choice }, undefined, true),
          );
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
  const way = entry ? CARD_WAYS.editedAlone : CARD_WAYS.addedAlone;
  askCards(book.visit, book, way, cardId, (choice) => openPayeeForm(book, { biller, ...choice }, entry, true));
}

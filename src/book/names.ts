import { startVisit } from "../backend/visit.ts";
import { UITYPE } from "../core/constants.ts";
import type { Service } from "../core/service.ts";
import { toArray } from "../core/values.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { signedIn } from "../session/prompt.ts";
import { say } from "../texts/texts.ts";
import "./book.css";
import { makeBook } from "./book.ts";
import type { Tab } from "./functions.ts";
import { openBook, openCardFromNative } from "./list/list.ts";
import { CARDS_ONLY, WHOLE_BOOK } from "./screens.ts";

const AUTO_PAYMENT = "D_AUTO_PAYMENT";

/** The category with which the whole book was opened last. */
let lastCategory = "";

/** Opens the whole book from native's list of services. */
function openWholeBook(): void {
  lastCategory = AUTO_PAYMENT;
  openTab();
}

function openTab(tab: Tab = "TT"): void {
  openBook(makeBook(WHOLE_BOOK, startVisit(WHOLE_BOOK.page), lastCategory), tab);
}

/** The name of visits that open one card's form for native. No page has this name, so an open list or form keeps its own visit. */
const NAMED_CARD_VISIT = "formOfNamedCard";

/** Opens the whole book's form for a card, from native's card screens. */
function openCardInWholeBook(cardId?: string | number): void {
  if (!cardId) return;
  lastCategory = AUTO_PAYMENT;
  openCardFromNative(makeBook(WHOLE_BOOK, startVisit(NAMED_CARD_VISIT), lastCategory), String(cardId));
}

/** Opens the screen that shows only credit cards, from native's list of services. */
function openCardsOnly(service: Service = {}): void {
  const { code, categoryCode, title, categoryName } = service;
  openBook(makeBook(CARDS_ONLY, startVisit(CARDS_ONLY.page), code || categoryCode, title || categoryName));
}

/** Opens one card's form on the screen for credit cards, from native's card screens. First asks the bank for the service's category. */
function openCardInCardsOnly(cardId?: string | number): void {
  if (!cardId) return;
  const visit = startVisit(NAMED_CARD_VISIT);
  visit.ask(
    "getListProductCategory",
    {},
    {
      done({ productCategoryList }) {
        const service = toArray(productCategoryList).find(({ uiType }) => uiType === UITYPE.AUTO_PAYMENT_CREDIT);
        if (!service) return popUp(say("Chức năng chưa được khai báo.", "This function isn't available yet."));
        const { categoryCode, categoryName } = service;
        openCardFromNative(makeBook(CARDS_ONLY, visit, categoryCode, categoryName), String(cardId));
      },
    },
  );
}

export const names = {
  TransactionBook: {
    startPage: signedIn(openWholeBook),
    getList: signedIn(openTab),
    loadTransContactPage: signedIn(() => openTab("TT")),
    addCreditTransaction: signedIn(openCardInWholeBook),
  },
  AutoPaymentCredit: { startPage: signedIn(openCardsOnly), gotoPageFromMyCard: signedIn(openCardInCardsOnly) },
};

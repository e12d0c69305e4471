import { startVisit } from "../backend/visit.ts";
import { UITYPE } from "../core/constants.ts";
import type { RouteEntry } from "../core/service.ts";
import { toArrayObject } from "../core/values.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { signedIn } from "../session/prompt.ts";
import { say } from "../texts/texts.ts";
import "./book.css";
import { openBook } from "./book.ts";
import type { Tab } from "./functions.ts";
import { openNamedCard, showBook } from "./list/list.ts";
import { CARDS_ONLY, WHOLE_BOOK } from "./screens.ts";

const AUTO_PAYMENT = "D_AUTO_PAYMENT";

/** Under which the whole book has last been opened. */
let category = "";

/** The whole book, as native's catalogue opens it. */
function startPage(): void {
  category = AUTO_PAYMENT;
  getList();
}

/** One half of it, opened by name. */
function getList(tab: Tab = "TT"): void {
  showBook(openBook(WHOLE_BOOK, startVisit(WHOLE_BOOK.page), category), tab);
}

/** The way to a card that native names. A list or a form that stands there goes on, also when that card can't be had. */
const TO_CARD = "formOfNamedCard";

/** The whole book's form for a card, from native's card screens. */
function addCreditTransaction(cardId?: string | number): void {
  if (!cardId) return;
  category = AUTO_PAYMENT;
  openNamedCard(openBook(WHOLE_BOOK, startVisit(TO_CARD), category), String(cardId));
}

/** The credit cards alone, as native's catalogue opens them. */
function startCards(entry: RouteEntry = {}): void {
  const { code, categoryCode, title, categoryName } = entry;
  showBook(openBook(CARDS_ONLY, startVisit(CARDS_ONLY.page), code || categoryCode, title || categoryName));
}

/** Their form for one card, from native's card screens, which don't say under which category the service stands. */
function gotoPageFromMyCard(cardId?: string | number): void {
  if (!cardId) return;
  const visit = startVisit(TO_CARD);
  visit.ask(
    "getListProductCategory",
    {},
    {
      done({ productCategoryList }) {
        const service = toArrayObject(productCategoryList).find(({ uiType }) => uiType === UITYPE.AUTO_PAYMENT_CREDIT);
        if (!service) return popUp(say("Chức năng chưa được khai báo.", "This function isn't available yet."));
        const { categoryCode, categoryName } = service;
        openNamedCard(openBook(CARDS_ONLY, visit, categoryCode, categoryName), String(cardId));
      },
    },
  );
}

export const names = {
  TransactionBook: {
    startPage: signedIn(startPage),
    getList: signedIn(getList),
    loadTransContactPage: signedIn(() => getList("TT")),
    addCreditTransaction: signedIn(addCreditTransaction),
  },
  AutoPaymentCredit: { startPage: signedIn(startCards), gotoPageFromMyCard: signedIn(gotoPageFromMyCard) },
};

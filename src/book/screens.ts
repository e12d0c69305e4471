import { getText, say } from "../texts/texts.ts";
import { openBeneficiaryForm } from "./beneficiaries/form.ts";
import { type Book, type BookScreen, isCardEntry } from "./book.ts";
import { openPayeeForm } from "./payees/form.ts";
import { openCardsOnlyForm, openNewCardForm, openSavedPayeeForm } from "./payees/open.ts";

/** The screen that shows the whole transaction book. */
export const WHOLE_BOOK: BookScreen = {
  view: "view/transaction-contact/transactionContact",
  page: "transactionContactPage",
  formPage: "addTransactionContactPage",
  shows: () => true,
  openForm(book, entry) {
    if (book.tab === "CT") openBeneficiaryForm(book, entry);
    else if (entry) openSavedPayeeForm(book, entry);
    else openPayeeForm(book);
  },
  openCardForm(book, cardId, entry) {
    if (entry) openSavedPayeeForm(book, entry, true);
    else openNewCardForm(book, cardId);
  },
  title: () => getText("auto_payment.title"),
  formTitle: (_, isEdit) => getText(isEdit ? "auto_payment.edit_title" : "auto_payment.add_new_title"),
  startsWithForm: false,
  cardRules: {
    accepts: ({ cardType }) => Boolean(cardType?.includes("CREDIT")),
    scheduleType: "MONTH",
    fieldsWithoutRepayment: { lastValue: "POAA0002" },
    locksRepayment: true,
  },
};

/** The screen that shows only the book's credit cards. */
export const CARDS_ONLY: BookScreen = {
  view: "view/transaction-contact/transContactCredit",
  page: "transContactCreditPage",
  formPage: "addTransContactCreditPage",
  shows: isCardEntry,
  openForm: (book, entry) => openCardsOnlyForm(book, entry?.inputValue, entry),
  openCardForm: openCardsOnlyForm,
  title: ({ title }) => title || say("Đăng ký thanh toán thẻ tín dụng", "Register credit card repayment"),
  formTitle: (book, isEdit) => `${isEdit ? getText("common.edit") : say("Đăng ký", "Register")} ${serviceNameOf(book)}`,
  startsWithForm: true,
  cardRules: {
    accepts: () => true,
    fallbackRule: "POAA0002",
    fieldsWithoutRepayment: { accountEwallet: "" },
    sendsFormState: true,
    needsTermsPerAccount: true,
  },
};

const serviceNameOf = ({ title }: Book) => (title || say("thanh toán thẻ tín dụng", "credit card repayment")).toLowerCase();

import { getText, say } from "../texts/texts.ts";
import { openBeneficiaryForm } from "./beneficiaries/form.ts";
import { type Book, type BookScreen, isCardEntry } from "./book.ts";
import { openPayeeForm } from "./payees/form.ts";
import { openCardsOnlyForm, openNewCardForm, openPayeeEntry } from "./payees/open.ts";

/** The screen that shows the whole transaction book. */
export const WHOLE_BOOK: BookScreen = {
  view: "view/transaction-contact/transactionContact",
  page: "transactionContactPage",
  form: "addTransactionContactPage",
  shows: () => true,
  open(book, entry) {
    if (book.tab === "CT") openBeneficiaryForm(book, entry);
    else if (entry) openPayeeEntry(book, entry);
    else openPayeeForm(book);
  },
  openCard(book, cardId, entry) {
    if (entry) openPayeeEntry(book, entry, true);
    else openNewCardForm(book, cardId);
  },
  title: () => getText("auto_payment.title"),
  formTitle: (_, isEdit) => getText(isEdit ? "auto_payment.edit_title" : "auto_payment.add_new_title"),
  startsWithForm: false,
  cards: {
    takes: ({ cardType }) => Boolean(cardType?.includes("CREDIT")),
    scheduleType: "MONTH",
    without: { lastValue: "POAA0002" },
    staysRegistered: true,
  },
};

/** The screen that shows only the book's credit cards. */
export const CARDS_ONLY: BookScreen = {
  view: "view/transaction-contact/transContactCredit",
  page: "transContactCreditPage",
  form: "addTransContactCreditPage",
  shows: isCardEntry,
  open: (book, entry) => openCardsOnlyForm(book, entry?.inputValue, entry),
  openCard: openCardsOnlyForm,
  title: ({ title }) => title || say("Đăng ký thanh toán thẻ tín dụng", "Register credit card repayment"),
  formTitle: (book, isEdit) => `${isEdit ? getText("common.edit") : say("Đăng ký", "Register")} ${serviceNameOf(book)}`,
  startsWithForm: true,
  cards: {
    takes: () => true,
    otherRule: "POAA0002",
    without: { accountEwallet: "" },
    tellsAll: true,
    agreesByAccount: true,
  },
};

const serviceNameOf = ({ title }: Book) => (title || say("thanh toán thẻ tín dụng", "credit card repayment")).toLowerCase();

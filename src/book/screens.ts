import { getText, say } from "../texts/texts.ts";
import { openBeneficiary } from "./beneficiaries/form.ts";
import { type Book, type BookScreen, isCard } from "./book.ts";
import { openPayeeForm } from "./payees/form.ts";
import { addNamedCard, openCard, openPayee } from "./payees/open.ts";

/** The whole transaction book. */
export const WHOLE_BOOK: BookScreen = {
  view: "view/transaction-contact/transactionContact",
  page: "transactionContactPage",
  form: "addTransactionContactPage",
  shows: () => true,
  open(book, entry) {
    if (book.tab === "CT") openBeneficiary(book, entry);
    else if (entry) openPayee(book, entry);
    else openPayeeForm(book);
  },
  openCard(book, cardId, entry) {
    if (entry) openPayee(book, entry, true);
    else addNamedCard(book, cardId);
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

/** The book's credit cards, on a screen of their own. */
export const CARDS_ONLY: BookScreen = {
  view: "view/transaction-contact/transContactCredit",
  page: "transContactCreditPage",
  form: "addTransContactCreditPage",
  shows: isCard,
  open: (book, entry) => openCard(book, entry?.inputValue, entry),
  openCard,
  title: ({ title }) => title || say("Đăng ký thanh toán thẻ tín dụng", "Register credit card repayment"),
  formTitle: (book, isEdit) => `${isEdit ? getText("common.edit") : say("Đăng ký", "Register")} ${serviceOf(book)}`,
  startsWithForm: true,
  cards: {
    takes: () => true,
    otherRule: "POAA0002",
    without: { accountEwallet: "" },
    tellsAll: true,
    agreesByAccount: true,
  },
};

const serviceOf = ({ title }: Book) => (title || say("thanh toán thẻ tín dụng", "credit card repayment")).toLowerCase();

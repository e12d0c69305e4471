import type { RouteEntry } from "../core/service.ts";
import { requireLogin } from "../session/prompt.ts";
import { type Book, type BookScreen, openBook } from "./book.ts";
import type { Tab } from "./functions.ts";
import { showBook } from "./list.ts";

const WHOLE: BookScreen = {
  view: "view/transaction-contact/transactionContact",
  page: "transactionContactPage",
  form: "addTransactionContactPage",
  shows: () => true,
  open() {},
  startsWithForm: false,
};

let last: Book | undefined;

/** The transaction book as native's catalogue opens it. */
function startPage(entry: RouteEntry = {}): void {
  if (!requireLogin("TransactionBook.startPage", [entry])) return;
  last = openBook(WHOLE, "D_AUTO_PAYMENT");
  showBook(last);
}

/** The same by name, on one of its halves. It goes under the category of the last visit, if there was one. */
function getList(tab: Tab = "TT"): void {
  if (!requireLogin("TransactionBook.getList", [tab])) return;
  last = openBook(WHOLE, last?.categoryCode);
  showBook(last, tab);
}

export const names = {
  TransactionBook: { startPage, getList, loadTransContactPage: () => getList("TT") },
};

import { showFailure } from "../../backend/failures.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { safe, setHtml } from "../../core/markup.ts";
import { onPageEvent } from "../../platform/documentPages.ts";
import { find, findIn } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { emptyRow, loadingRow } from "../../screen/lists/listRows.ts";
import { closeSlidingRows, makeSlidingRow, removeRow } from "../../screen/lists/slidingRows.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { removeFromHistory } from "../../screen/pages/history.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, isCardEntry } from "../book.ts";
import { countSentSteps } from "../change.ts";
import { makeEntriesRequest, NO_ENTRIES, readEntries } from "../entries.ts";
import type { BookEntry, Tab } from "../functions.ts";
import { entryTitle, makeEntryHtml } from "./entryRow.ts";
import { confirmDeletion, deleteEntry } from "./remove.ts";

/**
 * Opens a tab of the transaction book. Asks the bank for the tab's entries if `book` doesn't have them yet. If the bank has none and
 * `book.screen.startsWithForm` is true, opens the form to add an entry instead.
 */
export function openBook(book: Book, tab: Tab = book.tab): void {
  const { screen } = book;
  loadView(screen.view, () => {
    bindClick(`#${screen.page}_addNew`, () => openNewEntryForm(book));
    if (book.entries[tab]) return showEntries(book, tab);
    const isListReloading = () => !book.visit.isOver() && listElementOf(book).querySelector(".loading");
    const showRetryIfReloading = () => isListReloading() && showRetryButton(book, tab);
    // The customer may give up waiting
    navigationScope().whenOver(showRetryIfReloading);
    fetchEntries(
      book,
      tab,
      (entries) => {
        // A list that the customer came back to stays, even if it is empty now
        if (entries.length === 0 && screen.startsWithForm && !isListReloading()) screen.openForm(book);
        else showEntries(book, tab);
      },
      showRetryIfReloading,
    );
  });
}

/** Opens the form for a new entry. First loads the tab's entries if they are missing, as saving may have to compare with them. */
function openNewEntryForm(book: Book): void {
  const { screen, entries, tab } = book;
  if (entries[tab]) screen.openForm(book);
  else fetchEntries(book, tab, () => screen.openForm(book));
}

/** Opens the form for a credit card that native names: to change its entry of the transaction book, or to add one if it has none. */
export function openCardFromNative(book: Book, cardId: string): void {
  const { screen } = book;
  loadView(screen.view, () =>
    fetchEntries(book, "TT", (entries) => {
      // A bill payee's payment code may be the same number as the card's id
      const entry = entries.find((entry) => isCardEntry(entry) && entry.inputValue === cardId);
      screen.openCardForm(book, cardId, entry);
    }),
  );
}

function fetchEntries(book: Book, tab: Tab, done: (entries: BookEntry[]) => void, notLoaded?: () => void): void {
  const storeEntries = (entries: BookEntry[]) => {
    book.entries[tab] = entries;
    done(entries);
  };
  book.visit.ask("getListProductRecently", makeEntriesRequest(book, tab), {
    signed: [tab],
    topic: "entries",
    dialog: DIALOG_MODE.HIDDEN,
    done: ({ listProductRecently }) => storeEntries(readEntries(listProductRecently)),
    interrupted: notLoaded,
    failed(answer, problem) {
      if (answer?.resultCode === NO_ENTRIES) return storeEntries([]);
      notLoaded?.();
      showFailure(answer, problem);
    },
  });
}

/** Goes back from the form to a tab of the transaction book's list, and loads the entries again. */
export function returnToList(book: Book, tab: Tab): void {
  const { page } = book.screen;
  dropFormsFromHistory();
  onListShown.set(page, () => reloadList(book, tab));
  changePage(page);
}

/** Removes the forms from the page history. A form that stayed open under another one would save outdated values. */
function dropFormsFromHistory(): void {
  for (const form of ["addTransactionContactPage", "addTransContactCreditPage"]) removeFromHistory(form);
}

/** What runs when the customer comes back to a list, by the list's page. */
const onListShown = new Map<string, () => void>();
onPageEvent("show", ({ id }) => onListShown.get(id)?.());

/** Starts a new visit and loads the entries of a tab anew. */
function reloadList(book: Book, tab = book.tab): void {
  const { page } = book.screen;
  onListShown.delete(page);
  Object.assign(book, { visit: startVisit(page), entries: {} });
  setHtml(listElementOf(book), loadingRow);
  openBook(book, tab);
}

/** Shows a button to try again in place of the entries, which couldn't be loaded. */
function showRetryButton(book: Book, tab: Tab): void {
  const list = listElementOf(book);
  setHtml(list, safe`<li class="center"><button type="button" class="btn plain">${getText("common.tryagain")}</button></li>`);
  bindClick(list.querySelectorAll("button"), () => openBook(book, tab));
}

/** Fills the list with a tab's loaded entries and shows its page. */
function showEntries(book: Book, tab: Tab): void {
  const { page, shows } = book.screen;
  const isTransfer = tab === "CT";
  book.tab = tab;
  for (const button of findIn(page, "[data-book]")) {
    button.classList.toggle("active", button.dataset.book === tab);
    button.ariaPressed = String(button.dataset.book === tab);
  }
  writeValue(
    findIn(page, "#transactionContactPage_noteType"),
    getText(isTransfer ? "auto_payment.transfer_title" : "auto_payment.bill_title"),
  );

  const list = listElementOf(book);
  const rows = (book.entries[tab] ?? []).filter(shows).map((entry) => makeRow(book, entry));
  list.replaceChildren(...rows);
  if (rows.length === 0) showEmptyList(list);
  bindClick(findIn(page, "[data-book]"), ({ dataset }) => openBook(book, dataset.book === "CT" ? "CT" : "TT"));
  setTitle(page, book.screen.title(book));
  const stepsBefore = countSentSteps();
  // Native may open a card's form over the list, and the customer may change the book there
  onListShown.set(page, () => stepsBefore !== countSentSteps() && reloadList(book));
  changePage(page);
}

const listElementOf = ({ screen }: Book): HTMLElement => find(`#${screen.page}_list`)[0] ?? document.createElement("ul");

const showEmptyList = (list: Element) => setHtml(list, emptyRow(getText("auto_payment.listNull")));

function makeRow(book: Book, entry: BookEntry): HTMLElement {
  const isTransfer = book.tab === "CT";
  const ifHasId = (run: (row: HTMLElement) => void) => (row: HTMLElement) =>
    entry.id ? run(row) : popUp(getText("auto_payment.codeTranfer"));
  const edit = (row: HTMLElement) => {
    closeSlidingRows(row.parentElement);
    book.screen.openForm(book, entry);
  };
  const remove = (row: HTMLElement) => {
    const reload = book.visit.unlessLeft(() => reloadList(book));
    confirmDeletion(() => {
      closeSlidingRows(row.parentElement);
      void deleteEntry(book, entry, (isSurelyGone) => (isSurelyGone ? removeRowFromList(row) : reload()));
    });
  };
  return makeSlidingRow({
    content: makeEntryHtml(entry, isTransfer),
    spoken: `${entryTitle(entry, isTransfer)} ${entry.objectValue || entry.inputValue}`,
    buttons: [
      { label: getText("common.edit"), onTap: ifHasId(edit) },
      { label: getText("common.delete"), danger: true, onTap: ifHasId(remove) },
    ],
  });
}

async function removeRowFromList(row: HTMLElement): Promise<void> {
  dropFormsFromHistory();
  const list = row.parentElement;
  await removeRow(row);
  if (list?.childElementCount === 0) showEmptyList(list);
}

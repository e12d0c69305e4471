import { showFailure } from "../../backend/failures.ts";
import { startVisit } from "../../backend/visit.ts";
import { DIALOG_MODE } from "../../core/constants.ts";
import { safe, setHtml } from "../../core/markup.ts";
import { onPage } from "../../platform/frame.ts";
import { find, findIn } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { emptyRow, loadingRow } from "../../screen/lists/listRows.ts";
import { closeRows, removeRow, slidingRow } from "../../screen/lists/slidingRows.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { forgetPage } from "../../screen/pages/history.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { type Book, isCardEntry } from "../book.ts";
import { countSteps } from "../change.ts";
import { entriesRequest, NO_ENTRIES, readEntries } from "../entries.ts";
import type { BookEntry, Tab } from "../functions.ts";
import { entryTitle, makeEntryContent } from "./entryRow.ts";
import { confirmRemoval, removeEntry } from "./remove.ts";

/**
 * Opens a tab of the book. Asks the bank for the entries unless this visit has them. If there are none, the cards-only screen opens its
 * form.
 */
export function openBook(book: Book, tab: Tab = book.tab): void {
  const { screen } = book;
  loadPage(screen.view, () => {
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
        if (entries.length === 0 && screen.startsWithForm && !isListReloading()) screen.open(book);
        else showEntries(book, tab);
      },
      showRetryIfReloading,
    );
  });
}

/**
 * Opens the form for a new entry. Loads the tab's entries first if they are missing, as a new entry is recognised by comparing with them.
 */
function openNewEntryForm(book: Book): void {
  const { screen, entries, tab } = book;
  if (entries[tab]) screen.open(book);
  else fetchEntries(book, tab, () => screen.open(book));
}

/** Opens the form for a card that native has named, with its entry if it has one. A list that is open below it stays usable. */
export function openNamedCard(book: Book, cardId: string): void {
  const { screen } = book;
  loadPage(screen.view, () =>
    fetchEntries(book, "TT", (entries) => {
      // A bill payee's payment code may be the same number as the card's id
      const entry = entries.find((one) => isCardEntry(one) && one.inputValue === cardId);
      screen.openCard(book, cardId, entry);
    }),
  );
}

function fetchEntries(book: Book, tab: Tab, done: (entries: BookEntry[]) => void, notLoaded?: () => void): void {
  const storeEntries = (entries: BookEntry[]) => {
    book.entries[tab] = entries;
    done(entries);
  };
  book.visit.ask("getListProductRecently", entriesRequest(book, tab), {
    signed: [tab],
    about: "entries",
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

/** Leaves the form after an entry was saved, and shows the list with its entries loaded anew. */
export function returnToList(book: Book, tab: Tab): void {
  const { page } = book.screen;
  dropFormsFromHistory();
  onListShown.set(page, () => reloadList(book, tab));
  changePage(page);
}

/** Removes the forms from the page history. A form that stayed open under another one would save outdated values. */
function dropFormsFromHistory(): void {
  for (const form of ["addTransactionContactPage", "addTransContactCreditPage"]) forgetPage(form);
}

/** What to do when the customer comes back to a list, by the list's page. */
const onListShown = new Map<string, () => void>();
onPage("show", ({ id }) => onListShown.get(id)?.());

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
  setValueElement(
    findIn(page, "#transactionContactPage_noteType"),
    getText(isTransfer ? "auto_payment.transfer_title" : "auto_payment.bill_title"),
  );

  const list = listElementOf(book);
  const rows = (book.entries[tab] ?? []).filter(shows).map((entry) => makeRow(book, entry));
  list.replaceChildren(...rows);
  if (rows.length === 0) showEmptyList(list);
  bindClick(findIn(page, "[data-book]"), ({ dataset }) => openBook(book, dataset.book === "CT" ? "CT" : "TT"));
  setTitle(page, book.screen.title(book));
  const stepsBefore = countSteps();
  // Native may open a card's form over the list, and the customer may change the book there
  onListShown.set(page, () => stepsBefore !== countSteps() && reloadList(book));
  changePage(page);
}

const listElementOf = ({ screen }: Book): HTMLElement => find(`#${screen.page}_list`)[0] ?? document.createElement("ul");

const showEmptyList = (list: Element) => setHtml(list, emptyRow(getText("auto_payment.listNull")));

function makeRow(book: Book, entry: BookEntry): HTMLElement {
  const isTransfer = book.tab === "CT";
  const ifKnown = (go: (row: HTMLElement) => void) => (row: HTMLElement) =>
    entry.id ? go(row) : popUp(getText("auto_payment.codeTranfer"));
  const edit = (row: HTMLElement) => {
    closeRows(row.parentElement);
    book.screen.open(book, entry);
  };
  const remove = (row: HTMLElement) => {
    const showAgain = book.visit.here(() => reloadList(book));
    confirmRemoval(() => {
      closeRows(row.parentElement);
      void removeEntry(book, entry, (isGone) => (isGone ? removeRowFromList(row) : showAgain()));
    });
  };
  return slidingRow({
    content: makeEntryContent(entry, isTransfer),
    name: `${entryTitle(entry, isTransfer)} ${entry.objectValue || entry.inputValue}`,
    buttons: [
      { label: getText("common.edit"), run: ifKnown(edit) },
      { label: getText("common.delete"), danger: true, run: ifKnown(remove) },
    ],
  });
}

async function removeRowFromList(row: HTMLElement): Promise<void> {
  dropFormsFromHistory();
  const list = row.parentElement;
  await removeRow(row);
  if (list?.childElementCount === 0) showEmptyList(list);
}

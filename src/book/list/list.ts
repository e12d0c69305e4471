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
import { type Book, isCard } from "../book.ts";
import { stepsTaken } from "../change.ts";
import type { BookEntry, Tab } from "../functions.ts";
import { EMPTY, forEntries, readEntries } from "../held.ts";
import { entryContent, entryTitle } from "./entryRow.ts";
import { askToRemove, removeEntry } from "./remove.ts";

/** Shows a half of the book, as the bank has answered it in this visit. */
export function showBook(book: Book, tab: Tab = book.tab): void {
  const { screen } = book;
  loadPage(screen.view, () => {
    bindClick(`#${screen.page}_addNew`, () => openNew(book));
    if (book.entries[tab]) return draw(book, tab);
    const isAwaited = () => !book.visit.isOver() && listOf(book).querySelector(".loading");
    const stopped = () => isAwaited() && offerAgain(book, tab);
    // They may give up waiting
    navigationScope().whenOver(stopped);
    askEntries(
      book,
      tab,
      (entries) => {
        // One that is come back to stays, though nothing is left in it
        if (entries.length === 0 && screen.startsWithForm && !isAwaited()) screen.open(book);
        else draw(book, tab);
      },
      stopped,
    );
  });
}

/** What is new can only be told from what the book holds already: where the list couldn't be had, it is asked for first. */
function openNew(book: Book): void {
  const { screen, entries, tab } = book;
  if (entries[tab]) screen.open(book);
  else askEntries(book, tab, () => screen.open(book));
}

/** Opens the form for a card that native has named: with its entry, if it has one. A list that stands below it goes on. */
export function openNamedCard(book: Book, cardId: string): void {
  const { screen } = book;
  loadPage(screen.view, () =>
    askEntries(book, "TT", (entries) => {
      // The code of a bill payee may be the same number
      const entry = entries.find((one) => isCard(one) && one.inputValue === cardId);
      screen.openCard(book, cardId, entry);
    }),
  );
}

function askEntries(book: Book, tab: Tab, done: (entries: BookEntry[]) => void, stayed?: () => void): void {
  const keep = (entries: BookEntry[]) => {
    book.entries[tab] = entries;
    done(entries);
  };
  book.visit.ask("getListProductRecently", forEntries(book, tab), {
    signed: [tab],
    about: "entries",
    dialog: DIALOG_MODE.HIDDEN,
    done: ({ listProductRecently }) => keep(readEntries(listProductRecently)),
    stayed,
    failed(answer, problem) {
      if (answer?.resultCode === EMPTY) return keep([]);
      stayed?.();
      showFailure(answer, problem);
    },
  });
}

/** An entry has been written: the customer leaves the form for the list, where it stands. */
export function showSaved(book: Book, tab: Tab): void {
  const { page } = book.screen;
  forgetForms();
  standing.set(page, () => showAnew(book, tab));
  changePage(page);
}

/** One that native has opened a card over would write what it was opened with. */
function forgetForms(): void {
  for (const form of ["addTransactionContactPage", "addTransContactCreditPage"]) forgetPage(form);
}

/** What each list does that is come back to. */
const standing = new Map<string, () => void>();
onPage("show", ({ id }) => standing.get(id)?.());

function showAnew(book: Book, tab = book.tab): void {
  const { page } = book.screen;
  standing.delete(page);
  Object.assign(book, { visit: startVisit(page), entries: {} });
  setHtml(listOf(book), loadingRow);
  showBook(book, tab);
}

/** Without its rows, the list would leave nothing to do but to go. */
function offerAgain(book: Book, tab: Tab): void {
  const list = listOf(book);
  setHtml(list, safe`<li class="center"><button type="button" class="btn plain">${getText("common.tryagain")}</button></li>`);
  bindClick(list.querySelectorAll("button"), () => showBook(book, tab));
}

function draw(book: Book, tab: Tab): void {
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

  const list = listOf(book);
  const rows = (book.entries[tab] ?? []).filter(shows).map((entry) => rowOf(book, entry));
  list.replaceChildren(...rows);
  if (rows.length === 0) sayEmpty(list);
  bindClick(findIn(page, "[data-book]"), ({ dataset }) => showBook(book, dataset.book === "CT" ? "CT" : "TT"));
  setTitle(page, book.screen.title(book));
  const steps = stepsTaken();
  // Native may have opened a card over it, and the customer have changed the book there
  standing.set(page, () => steps !== stepsTaken() && showAnew(book));
  changePage(page);
}

const listOf = ({ screen }: Book): HTMLElement => find(`#${screen.page}_list`)[0] ?? document.createElement("ul");

const sayEmpty = (list: Element) => setHtml(list, emptyRow(getText("auto_payment.listNull")));

function rowOf(book: Book, entry: BookEntry): HTMLElement {
  const isTransfer = book.tab === "CT";
  const ifKnown = (go: (row: HTMLElement) => void) => (row: HTMLElement) =>
    entry.id ? go(row) : popUp(getText("auto_payment.codeTranfer"));
  const edit = (row: HTMLElement) => {
    closeRows(row.parentElement);
    book.screen.open(book, entry);
  };
  const remove = (row: HTMLElement) => {
    const showAgain = book.visit.here(() => showAnew(book));
    askToRemove(() => {
      closeRows(row.parentElement);
      void removeEntry(book, entry, (isGone) => (isGone ? takeAway(row) : showAgain()));
    });
  };
  return slidingRow({
    content: entryContent(entry, isTransfer),
    name: `${entryTitle(entry, isTransfer)} ${entry.objectValue || entry.inputValue}`,
    buttons: [
      { label: getText("common.edit"), run: ifKnown(edit) },
      { label: getText("common.delete"), danger: true, run: ifKnown(remove) },
    ],
  });
}

async function takeAway(row: HTMLElement): Promise<void> {
  forgetForms();
  const list = row.parentElement;
  await removeRow(row);
  if (list?.childElementCount === 0) sayEmpty(list);
}

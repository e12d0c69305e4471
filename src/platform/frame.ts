import { startListFilter } from "./listFilter.ts";

type PageEvent = "init" | "beforeShow" | "show" | "beforeHide";

const PAGE = '[data-role="page"]';

const listeners: { event: PageEvent; f: (page: HTMLElement) => void; id?: string }[] = [];
const initialised = new WeakSet<HTMLElement>();
let active: HTMLElement | undefined;
/** A copy of the document's body as it was at the start. */
let originalBody: HTMLElement | undefined;

/**
 * Shows the first page of the document, and makes links between pages and search fields work. Listeners of page events must be added
 * before.
 */
export function startFrame(): void {
  document.addEventListener("click", followLink);
  startListFilter();
  // A copy in a separate document loads no pictures
  originalBody = document.implementation.createHTMLDocument().importNode(document.body, true);
  showFirstPage();
}

/** Puts the whole document back as it was at the start, and shows its first page. */
export function restoreDocument(): void {
  restoreDocumentExcept([]);
  showFirstPage();
}

/**
 * Puts the document back as it was at the start, except for these children of its body. Returns the restored elements. The page on screen
 * may be gone afterwards.
 */
export function restoreDocumentExcept(kept: Element[]): Element[] {
  const left = activePage();
  if (left && !kept.includes(left)) runListeners("beforeHide", left);
  if (!originalBody) return [];
  const isStillThere = ({ id }: Element) => id !== "" && kept.some((one) => one.id === id);
  const fresh = [...document.importNode(originalBody, true).children].filter((one) => !isStillThere(one));
  for (const one of [...document.body.children]) if (!kept.includes(one)) one.remove();
  document.body.prepend(...fresh);
  prepareDocumentPages();
  return fresh;
}

function showFirstPage(): void {
  const first = document.querySelector(PAGE);
  if (first) showPage(first.id);
}

/**
 * Shows a page in place of the one on screen. Raises "init" at its first time, "beforeHide" on the old page, then "beforeShow" and "show".
 * For the page on screen it raises "show" alone. Does nothing if there is no such page.
 */
export function showPage(id: string): void {
  const page = findPage(id);
  if (!page) return;
  const isFirst = !active;
  if (page === activePage()) showAgain();
  else switchToPage(page);
  // At the start of the app the focus is at the top already
  if (!isFirst) afterFrame(() => moveFocusTo(page));
}

/** Returns the page on screen, or null when it has been removed from the document, as after a change of language. */
export const activePage = (): HTMLElement | null => (active?.isConnected ? active : null);

/** Raises the "show" event on the page on screen once more. */
export function showAgain(): void {
  const page = activePage();
  if (page) runListeners("show", page);
}

/** Returns the element that holds the pages. */
const pageContainer = (): HTMLElement => document.querySelector(PAGE)?.parentElement ?? document.body;

/**
 * Lays out the document's own pages while the phone is idle, so that they appear faster. So do all other pages, as their letters and icons
 * have been drawn once by then.
 */
export function prepareDocumentPages(): void {
  for (const page of document.querySelectorAll<HTMLElement>(PAGE)) whenIdle(() => layOutHiddenPage(page));
}

/** In ms: how long a service takes to open. Its other pages are laid out later, so that they don't slow it down. */
const OPENING_TIME = 1000;

/**
 * Adds the elements of a view to the document. Its pages stay hidden until `showPage`. The first page is laid out as soon as the phone is
 * idle, the others a little later.
 */
export function addPages(nodes: Node[]): void {
  pageContainer().append(...nodes);
  const [first, ...others] = nodes.filter((node) => node instanceof HTMLElement && node.matches(PAGE)) as HTMLElement[];
  if (first) whenIdle(() => layOutHiddenPage(first));
  setTimeout(() => {
    for (const page of others) whenIdle(() => layOutHiddenPage(page));
  }, OPENING_TIME);
}

/** Runs `f` at an event of every page, or only of the page with this id. */
export function onPage(event: PageEvent, f: (page: HTMLElement) => void, id?: string): void {
  listeners.push({ event, f, id });
}

function switchToPage(page: HTMLElement): void {
  const old = activePage();
  if (!initialised.has(page)) {
    initialised.add(page);
    runListeners("init", page);
  }
  if (old) runListeners("beforeHide", old);
  runListeners("beforeShow", page);

  // The style sheet shows only the page with this class. `data-kept` keeps its layout once it is hidden
  active?.classList.remove("ui-page-active");
  active = page;
  page.classList.add("ui-page-active");
  page.dataset.kept = "";
  runListeners("show", page);
}

function findPage(id: string): HTMLElement | undefined {
  const found = id ? document.getElementById(id) : null;
  return found?.matches(PAGE) ? found : undefined;
}

/** Runs the listeners of a page event. A fault in one doesn't stop the others, so that the page still appears. */
function runListeners(event: PageEvent, page: HTMLElement): void {
  for (const listener of listeners) {
    if (listener.event !== event || (listener.id && listener.id !== page.id)) continue;
    try {
      listener.f(page);
    } catch (fault) {
      reportError(fault);
    }
  }
}

/** Runs the task after the next frame is drawn, for what the customer doesn't see. */
const afterFrame = (task: () => void): unknown => requestAnimationFrame(() => setTimeout(task));

/** Moves the focus to the page's title, where a screen reader then starts. Leaves it where it is if it is on the page already. */
function moveFocusTo(page: HTMLElement): void {
  if (page !== activePage() || page.contains(document.activeElement)) return;
  const start = page.querySelector("h1") ?? page;
  start.tabIndex = -1;
  start.focus({ preventScroll: true });
}

/** Runs the task when the phone is idle, or after half a second where the web view can't tell. */
export const whenIdle = (task: () => void): unknown =>
  "requestIdleCallback" in window ? requestIdleCallback(task) : setTimeout(task, 500);

/** Makes the browser lay out a hidden page now, so that it appears faster later. */
function layOutHiddenPage(page: HTMLElement): void {
  page.dataset.kept = "";
  page.lastElementChild?.getBoundingClientRect();
}

function followLink(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest('a[href^="#"]') : null;
  const id = link?.getAttribute("href")?.slice(1);
  if (id === undefined || event.defaultPrevented) return;
  const page = findPage(id);
  // "#" alone is a button that looks like a link: following it would scroll the page
  if (page || id === "") event.preventDefault();
  if (page) showPage(id);
}

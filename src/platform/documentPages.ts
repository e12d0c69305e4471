import { startListFilter } from "./listFilter.ts";

/** "init" comes only before a page is shown for the first time, "beforeHide" when another page takes its place. */
type PageEvent = "init" | "beforeShow" | "show" | "beforeHide";

const PAGE = '[data-role="page"]';

const listeners: { event: PageEvent; f: (page: HTMLElement) => void; id?: string }[] = [];
const initialised = new WeakSet<HTMLElement>();
let active: HTMLElement | undefined;
/** A copy of the document's body as it was when the app started. */
let originalBody: HTMLElement | undefined;

/** Shows the first page, which later listeners of `onPageEvent` miss. From now on, links open pages and search fields filter lists. */
export function startDocument(): void {
  document.addEventListener("click", followLink);
  startListFilter();
  // A copy in a separate document loads no pictures
  originalBody = document.implementation.createHTMLDocument().importNode(document.body, true);
  showFirstPage();
}

/**
 * Replaces all elements of the body by copies from the start of the app, and shows the first page. Pages raise "init" when next shown. Only
 * `resetPages` calls this, as it also tells `loadView` that the loaded views are gone.
 */
export function restoreDocument(): void {
  restoreDocumentExcept([]);
  showFirstPage();
}

/**
 * Replaces the body's children, except `exceptions`, by copies from the start of the app. Returns the copies, which are in Vietnamese. If
 * the page on screen is replaced, none is shown. Call `markViewsOutdated` first, or `loadView` takes removed views for loaded.
 */
export function restoreDocumentExcept(exceptions: Element[]): Element[] {
  const left = activePage();
  if (left && !exceptions.includes(left)) runListeners("beforeHide", left);
  if (!originalBody) return [];
  const isException = ({ id }: Element) => id !== "" && exceptions.some((one) => one.id === id);
  const restored = [...document.importNode(originalBody, true).children].filter((one) => !isException(one));
  for (const one of [...document.body.children]) if (!exceptions.includes(one)) one.remove();
  document.body.prepend(...restored);
  prepareDocumentPages();
  return restored;
}

function showFirstPage(): void {
  const first = document.querySelector(PAGE);
  if (first) showPage(first.id);
}

/** Shows a page and runs the listeners of `onPageEvent`, but only those of "show" if it is on screen already. Features use `changePage`. */
export function showPage(id: string): void {
  const page = findPage(id);
  if (!page) return;
  const isFirst = !active;
  if (page === activePage()) repeatShowEvent();
  else switchToPage(page);
  // At the start of the app the focus is at the top already
  if (!isFirst) afterFrame(() => moveFocusTo(page));
}

/** Returns the page on screen, even if a native screen covers it. Returns null if it was removed, as a change of language may do. */
export const activePage = (): HTMLElement | null => (active?.isConnected ? active : null);

/** Runs the "show" listeners of the page on screen again, so that they update it. */
export function repeatShowEvent(): void {
  const page = activePage();
  if (page) runListeners("show", page);
}

const pageContainer = (): HTMLElement => document.querySelector(PAGE)?.parentElement ?? document.body;

/** While the phone is idle, has the browser lay out the pages in the document, so that they appear faster later. */
export function prepareDocumentPages(): void {
  for (const page of document.querySelectorAll<HTMLElement>(PAGE)) whenIdle(() => layOutHiddenPage(page));
}

/** In ms: how long a service takes to open. Only then are its other pages laid out, so that they don't slow it down. */
const OPENING_TIME = 1000;

/** Adds the elements of a view to the document. Its pages stay hidden until `showPage`. */
export function addPages(nodes: Node[]): void {
  pageContainer().append(...nodes);
  const [first, ...others] = nodes.filter((node) => node instanceof HTMLElement && node.matches(PAGE)) as HTMLElement[];
  if (first) whenIdle(() => layOutHiddenPage(first));
  setTimeout(() => {
    for (const page of others) whenIdle(() => layOutHiddenPage(page));
  }, OPENING_TIME);
}

/** Runs `f` at each `event` of any page, or only of the page with this `id`. */
export function onPageEvent(event: PageEvent, f: (page: HTMLElement) => void, id?: string): void {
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

/** Runs the listeners of a page event. An error in one doesn't stop the others, so that the page still appears. */
function runListeners(event: PageEvent, page: HTMLElement): void {
  for (const listener of listeners) {
    if (listener.event !== event || (listener.id && listener.id !== page.id)) continue;
    try {
      listener.f(page);
    } catch (error) {
      reportError(error);
    }
  }
}

const afterFrame = (task: () => void): unknown => requestAnimationFrame(() => setTimeout(task));

/** Moves the focus to the page's title, where a screen reader then starts, unless the focus is on the page already. */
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

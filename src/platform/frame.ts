import { startListFilter } from "./listFilter.ts";

type PageEvent = "init" | "beforeShow" | "show" | "beforeHide";

const PAGE = '[data-role="page"]';

const listeners: { event: PageEvent; f: (page: HTMLElement) => void; id?: string }[] = [];
const known = new WeakSet<HTMLElement>();
let active: HTMLElement | undefined;
/** The document's body as it came. */
let untouched: HTMLElement | undefined;

/** Shows the first page of the document and follows links between pages. Whoever listens to pages binds before this. */
export function startFrame(): void {
  document.addEventListener("click", followLink);
  startListFilter();
  // A document that isn't shown loads no pictures
  untouched = document.implementation.createHTMLDocument().importNode(document.body, true);
  showFirst();
}

/**
 * Begins again as with the document's first page: of whatever was brought in, filled in or laid over a page since then, nothing
 * is left.
 */
export function startAfresh(): void {
  renewAllBut([]);
  showFirst();
}

/** Puts the document back as it came, around these children of its body. Gives what is new in it. The active page may be gone then. */
export function renewAllBut(kept: Element[]): Element[] {
  const left = activePage();
  if (left && !kept.includes(left)) tell("beforeHide", left);
  if (!untouched) return [];
  const isStillThere = ({ id }: Element) => id !== "" && kept.some((one) => one.id === id);
  const fresh = [...document.importNode(untouched, true).children].filter((one) => !isStillThere(one));
  for (const one of [...document.body.children]) if (!kept.includes(one)) one.remove();
  document.body.prepend(...fresh);
  warmUp();
  return fresh;
}

function showFirst(): void {
  const first = document.querySelector(PAGE);
  if (first) showPage(first.id);
}

/**
 * Shows a page in place of the active one: init when it comes up for the first time, before-hide of the old page,
 * before-show, show. The active page itself only has its show event raised again. An id that leads to no page does nothing.
 */
export function showPage(id: string): void {
  const page = findPage(id);
  if (!page) return;
  const isFirst = !active;
  if (page === activePage()) showAgain();
  else changeTo(page);
  // At the start the focus is at the top of the document already
  if (!isFirst) afterFrame(() => moveFocusTo(page));
}

/** The page on screen; none while it is out of the document, as after a change of language. */
export const activePage = (): HTMLElement | null => (active?.isConnected ? active : null);

/** Raises the show event again on the active page. */
export function showAgain(): void {
  const page = activePage();
  if (page) tell("show", page);
}

/** The element that holds the pages. */
const pageContainer = (): HTMLElement => document.querySelector(PAGE)?.parentElement ?? document.body;

/**
 * Prepares the document's own pages while there is nothing else to do. They hold all that views are made of, too: letters and
 * icons that are drawn once come up quickly on every page.
 */
export function warmUp(): void {
  for (const page of document.querySelectorAll<HTMLElement>(PAGE)) whenIdle(() => layOut(page));
}

/** Milliseconds after which a service has opened. Until then its other pages mustn't keep the customer waiting. */
const OPENED = 1000;

/**
 * Adds the nodes of a view to the document. Its pages stay hidden until they are shown. The first one is prepared while the
 * service waits for the bank, the others later.
 */
export function addPages(nodes: Node[]): void {
  pageContainer().append(...nodes);
  const [first, ...others] = nodes.filter((node) => node instanceof HTMLElement && node.matches(PAGE)) as HTMLElement[];
  if (first) whenIdle(() => layOut(first));
  setTimeout(() => {
    for (const page of others) whenIdle(() => layOut(page));
  }, OPENED);
}

/** Listens to an event of every page, or of the one with this id. */
export function onPage(event: PageEvent, f: (page: HTMLElement) => void, id?: string): void {
  listeners.push({ event, f, id });
}

function changeTo(page: HTMLElement): void {
  const old = activePage();
  if (!known.has(page)) {
    known.add(page);
    tell("init", page);
  }
  if (old) tell("beforeHide", old);
  tell("beforeShow", page);

  // The style sheet shows the page of this class alone, and keeps the layout of those that have had one
  active?.classList.remove("ui-page-active");
  active = page;
  page.classList.add("ui-page-active");
  page.dataset.kept = "";
  tell("show", page);
}

function findPage(id: string): HTMLElement | undefined {
  const found = id ? document.getElementById(id) : null;
  return found?.matches(PAGE) ? found : undefined;
}

/** A fault in one listener must not leave the screen between two pages. */
function tell(event: PageEvent, page: HTMLElement): void {
  for (const listener of listeners) {
    if (listener.event !== event || (listener.id && listener.id !== page.id)) continue;
    try {
      listener.f(page);
    } catch (fault) {
      reportError(fault);
    }
  }
}

/** Runs the task once the next frame is on its way to the screen: nobody waits for what they don't see. */
const afterFrame = (task: () => void): unknown => requestAnimationFrame(() => setTimeout(task));

/** Lets a screen reader start at the page's title, unless something on the page has the focus already. */
function moveFocusTo(page: HTMLElement): void {
  if (page !== activePage() || page.contains(document.activeElement)) return;
  const start = page.querySelector("h1") ?? page;
  start.tabIndex = -1;
  start.focus({ preventScroll: true });
}

/** Runs the task once the phone has nothing else to do. Not every web view can say when that is. */
export const whenIdle = (task: () => void): unknown =>
  "requestIdleCallback" in window ? requestIdleCallback(task) : setTimeout(task, 500);

/** Measuring makes the browser lay a hidden page out, which its first show then need not wait for. */
function layOut(page: HTMLElement): void {
  page.dataset.kept = "";
  page.lastElementChild?.getBoundingClientRect();
}

function followLink(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest('a[href^="#"]') : null;
  const id = link?.getAttribute("href")?.slice(1);
  if (id === undefined || event.defaultPrevented) return;
  const page = findPage(id);
  // "#" alone is a button drawn as a link: following it would only scroll
  if (page || id === "") event.preventDefault();
  if (page) showPage(id);
}

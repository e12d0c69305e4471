import { attempt } from "../../core/attempt.ts";
import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { loadHtml } from "../../native/files.ts";
import { addPages, onPage, restoreDocument, restoreDocumentExcept } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { getText } from "../../texts/texts.ts";
import { findIn } from "../elements.ts";
import { popUp } from "../layers/dialogs.ts";
import { navigationScope } from "../place/navigation.ts";
import { startWaiting, syncLoadingIndicator } from "../place/waiting.ts";
import { parseAppHtml } from "./fragments.ts";
import { forgetPage, pagesHistory } from "./history.ts";

/** The views whose pages are in the document, each with the time when it was added. */
const views = new Map<string, number>();
/** The view of every page that has been in the document, by the page's id. */
const viewOf = new Map<string, string>();
/** How many views stay in the document when the home page opens. */
const MAX_VIEWS = 3;

/** Removes old views whenever the page "homePage" appears. In a browser that is each return to the home screen. */
export function startLoader(): void {
  onPage("beforeShow", removeOldViews, "homePage");
}

type Loaded = (result?: "loaded" | Node[]) => void;

/**
 * Loads a view file and adds its pages to the document, where `changePage` can open them. `done` gets the new elements, "loaded" if they
 * were there already, or nothing if the file is missing, which the customer has been told. It doesn't run if they have gone elsewhere.
 */
export function loadPage(path: string, done?: Loaded): void {
  if (!path) return;
  const navigation = navigationScope();
  if (views.has(path)) {
    log(`$.loadPage: path file [${path}] has been loaded before.`);
    runDone(done, "loaded");
    return;
  }
  const end = isAndroid() ? startWaiting() : () => {};
  fetchView(
    path,
    (nodes) => {
      if (!navigation.isOver()) runDone(done, nodes);
      // Only now: the page that `done` opens keeps the loading indicator on
      end();
    },
    () => {
      end();
      if (navigation.isOver()) return;
      showUnavailable();
      runDone(done);
    },
  );
}

/**
 * Loads the view of a page again if it has been removed from the document. `done` always runs, also if that fails or the customer has gone
 * elsewhere.
 */
export function bringBack(page: string, done: () => void): void {
  const path = viewOf.get(page);
  if (path && !views.has(path)) fetchView(path, done, done);
  else done();
}

function fetchView(path: string, done: (nodes?: Element[]) => void, missing: () => void): void {
  tellNativeOfLoading(true);
  loadHtml(
    path,
    (html) => {
      tellNativeOfLoading(false);
      // Another request may have added the view already
      done(views.has(path) ? undefined : addView(path, html));
    },
    () => {
      tellNativeOfLoading(false);
      missing();
    },
  );
}

/** Runs `done`. If it throws, the customer is told, and doesn't stay under the loading indicator. */
const runDone = (done?: Loaded, result?: "loaded" | Node[]): void => attempt(() => done?.(result), showUnavailable);

function addView(path: string, html: string): Element[] {
  // `abandonViews` may have left its pages in the document
  removeView(path);
  const nodes = [...parseAppHtml(html).children];
  for (const node of nodes) node.setAttribute("data-page-html", path);
  for (const page of nodes.filter((node) => node.matches('div[data-role="page"]'))) {
    page.classList.add("page-injected");
    viewOf.set(page.id, path);
  }
  replaceElementsText(nodes);
  addPages(nodes);
  views.set(path, Date.now());
  log("[views]", views);
  return nodes;
}

/** Tells native on Android that a view starts to load, or has ended loading. */
function tellNativeOfLoading(loading = false): void {
  if (!isAndroid()) return;
  callNative("AppPlugin", "countTimeout", [loading]);
  log(`>> countTimeout: ${loading}`);
}

/** Removes all but the newest views from the document. */
export function removeOldViews(): void {
  const oldestFirst = [...views].sort(([, a], [, b]) => a - b).map(([path]) => path);
  oldestFirst.slice(0, -MAX_VIEWS).forEach(removeView);
}

/** Puts all pages back as they were at the start of the app, and opens native's home screen. */
export function forgetScreens(): void {
  removeViews();
  restoreDocument();
  replaceElementsText();
}

/** Marks all views as not loaded, but leaves their pages in the document. The next request loads each view anew. */
export const abandonViews = (): void => views.clear();

/** Puts all pages back as they were at the start of the app, except those opened since `abandonViews` and `forgetPages`. */
export function forgetAbandonedScreens(): void {
  const isOpenedSince = ({ id, dataset: { pageHtml } }: HTMLElement) =>
    pageHtml ? views.has(pageHtml) : pagesHistory().includes(id);
  replaceElementsText(restoreDocumentExcept(findIn(undefined, "body > *").filter(isOpenedSince)));
}

/** Removes all views from the document. The next request loads each one anew. */
export function removeViews(): void {
  for (const node of findIn(undefined, "[data-page-html]")) removeView(node.dataset.pageHtml ?? "");
  views.clear();
}

function removeView(path: string): void {
  for (const node of document.querySelectorAll(`[data-page-html="${CSS.escape(path)}"]`)) {
    node.remove();
    forgetPage(node.id);
  }
  views.delete(path);
}

let lastShownAt = Number.NEGATIVE_INFINITY;

/** Tells the customer that a screen can't be opened. Does so once a second at most, as a missing file also means a missing page. */
export function showUnavailable(): void {
  syncLoadingIndicator();
  if (performance.now() - lastShownAt < 1000) return;
  lastShownAt = performance.now();
  popUp(getText("mes.system_error", "Dịch vụ không sẵn sàng, Quý khách vui lòng thử lại sau."));
}

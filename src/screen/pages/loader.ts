import { attempt } from "../../core/attempt.ts";
import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { loadHtml } from "../../native/files.ts";
import { addPages, onPageEvent, restoreDocument, restoreDocumentExcept } from "../../platform/documentPages.ts";
import { callNative } from "../../platform/host.ts";
import { translateElements } from "../../texts/pageTexts.ts";
import { getText } from "../../texts/texts.ts";
import { findIn } from "../elements.ts";
import { popUp } from "../layers/dialogs.ts";
import { navigationScope } from "../place/navigation.ts";
import { startWaiting, syncLoadingIndicator } from "../place/waiting.ts";
import { parseAppHtml } from "./fragments.ts";
import { pageHistory, removeFromHistory } from "./history.ts";

/** The views whose pages are in the document, each with the time when it was added. */
const views = new Map<string, number>();
/** The view of every page that has been in the document, by the page's id. */
const viewOf = new Map<string, string>();
/** How many views stay in the document when the home page opens. */
const MAX_VIEWS = 3;

/** Makes `removeOldViews` run, from now on, each time that the page "homePage" appears. */
export function startRemovingOldViews(): void {
  onPageEvent("beforeShow", removeOldViews, "homePage");
}

type Loaded = (result?: "loaded" | Node[]) => void;

/**
 * Loads a view, an HTML file such as "view/payment/transport", whose pages `changePage` can then show. `done` gets "loaded" if the view was
 * loaded already. If the file is missing, tells the customer and still runs `done`, which needn't check for that. If they have gone
 * elsewhere, never runs `done`.
 */
export function loadView(path: string, done?: Loaded): void {
  if (!path) return;
  const navigation = navigationScope();
  if (views.has(path)) {
    log(`$.loadPage: path file [${path}] has been loaded before.`);
    runDone(done, "loaded");
    return;
  }
  const endWaiting = isAndroid() ? startWaiting() : () => {};
  fetchView(
    path,
    (nodes) => {
      if (!navigation.isOver()) runDone(done, nodes);
      // Only now, so that the page that `done` opens keeps the loading indicator on
      endWaiting();
    },
    () => {
      endWaiting();
      if (navigation.isOver()) return;
      showUnavailable();
      runDone(done);
    },
  );
}

/** Loads the view of a page again if it has been removed from the document. Runs `done` in any case, even if loading fails. */
export function ensurePageLoaded(pageId: string, done: () => void): void {
  const path = viewOf.get(pageId);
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
  // After `markViewsOutdated` its old pages are still in the document
  removeView(path);
  const nodes = [...parseAppHtml(html).children];
  for (const node of nodes) node.setAttribute("data-page-html", path);
  for (const page of nodes.filter((node) => node.matches('div[data-role="page"]'))) {
    page.classList.add("page-injected");
    viewOf.set(page.id, path);
  }
  translateElements(nodes);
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

/**
 * Removes all views (HTML files with pages) from the document, even one on screen, except the three that were loaded last. `loadView` can
 * load them again, but what was filled in is lost.
 */
export function removeOldViews(): void {
  const oldestFirst = [...views].sort(([, a], [, b]) => a - b).map(([path]) => path);
  oldestFirst.slice(0, -MAX_VIEWS).forEach(removeView);
}

/** Puts all pages back as they were at the start of the app, and opens native's home screen. */
export function resetPages(): void {
  removeAllViews();
  restoreDocument();
  translateElements();
}

/** Makes `loadView` load every view again. Their pages stay in the document until then. */
export const markViewsOutdated = (): void => views.clear();

/** Puts the previous session's pages back as they were at the start of the app. Pages opened since its sign-out stay as they are. */
export function resetOutdatedPages(): void {
  // `markViewsOutdated` and `clearHistory` ran at the sign-out
  const isOpenedSince = ({ id, dataset: { pageHtml } }: HTMLElement) =>
    pageHtml ? views.has(pageHtml) : pageHistory().includes(id);
  translateElements(restoreDocumentExcept(findIn(undefined, "body > *").filter(isOpenedSince)));
}

/** Removes all views (HTML files with pages) from the document, even one that is on screen. `loadView` can load them again. */
export function removeAllViews(): void {
  for (const node of findIn(undefined, "[data-page-html]")) removeView(node.dataset.pageHtml ?? "");
  views.clear();
}

function removeView(path: string): void {
  for (const node of document.querySelectorAll(`[data-page-html="${CSS.escape(path)}"]`)) {
    node.remove();
    removeFromHistory(node.id);
  }
  views.delete(path);
}

let lastShownAt = Number.NEGATIVE_INFINITY;

/** Tells the customer that a screen can't be opened. A second call within a second shows no second message. */
export function showUnavailable(): void {
  syncLoadingIndicator();
  if (performance.now() - lastShownAt < 1000) return;
  lastShownAt = performance.now();
  popUp(getText("mes.system_error", "Dịch vụ không sẵn sàng, Quý khách vui lòng thử lại sau."));
}

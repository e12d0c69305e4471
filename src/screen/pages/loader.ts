import { attempt } from "../../core/attempt.ts";
import { log } from "../../core/log.ts";
import { isAndroid } from "../../native/device.ts";
import { loadHtml } from "../../native/files.ts";
import { addPages, onPage, renewAllBut, startAfresh } from "../../platform/frame.ts";
import { callNative } from "../../platform/host.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { getText } from "../../texts/texts.ts";
import { findIn } from "../elements.ts";
import { popUp } from "../layers/dialogs.ts";
import { navigationScope } from "../place/navigation.ts";
import { startWaiting, syncLoadingIndicator } from "../place/waiting.ts";
import { parseMarkup } from "./fragments.ts";
import { forgetPage, pagesHistory } from "./history.ts";

/** The views whose pages are in the document, each with the time it came in. */
const views = new Map<string, number>();
/** The view of each page that has been in the document. */
const viewOf = new Map<string, string>();
/** So many of the newest stay. */
const KEPT = 3;

/** In a browser, a return to the home page leaves only the newest views in the document. */
export function startLoader(): void {
  onPage("beforeShow", removeOldViews, "homePage");
}

type Loaded = (result?: "loaded" | Node[]) => void;

/**
 * Brings the pages of a view file into the document. `done` gets the new nodes, or "loaded" when they were there; nothing
 * when the file is missing, which the customer has then been told. It doesn't run when the customer has gone elsewhere
 * meanwhile. On Android the loading indicator stays on for the page change that follows.
 */
export function loadPage(path: string, done?: Loaded): void {
  if (!path) return;
  const navigation = navigationScope();
  if (views.has(path)) {
    log(`$.loadPage: path file [${path}] has been loaded before.`);
    goOn(done, "loaded");
    return;
  }
  const end = isAndroid() ? startWaiting() : () => {};
  fetchView(
    path,
    (nodes) => {
      if (!navigation.isOver()) goOn(done, nodes);
      end();
    },
    () => {
      end();
      if (navigation.isOver()) return;
      sayUnavailable();
      goOn(done);
    },
  );
}

/** Brings a page back that may have gone with its view. `done` runs in any case, wherever the customer is by then. */
export function bringBack(page: string, done: () => void): void {
  const path = viewOf.get(page);
  if (path && !views.has(path)) fetchView(path, done, done);
  else done();
}

function fetchView(path: string, done: (nodes?: Element[]) => void, missing: () => void): void {
  sendCount(true);
  loadHtml(
    path,
    (html) => {
      sendCount(false);
      // Asked for twice, the file may be here by now
      done(views.has(path) ? undefined : addView(path, html));
    },
    () => {
      sendCount(false);
      missing();
    },
  );
}

/** A fault in what follows must not leave the customer under the loading indicator, where Android's back key is dead. */
const goOn = (done?: Loaded, result?: "loaded" | Node[]): void => attempt(() => done?.(result), sayUnavailable);

function addView(path: string, html: string): Element[] {
  // It may stand there still, abandoned
  removeView(path);
  const nodes = [...parseMarkup(html).children];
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

/** Tells native that a view is on its way, or that its way has ended. */
function sendCount(loading = false): void {
  if (!isAndroid()) return;
  callNative("AppPlugin", "countTimeout", [loading]);
  log(`>> countTimeout: ${loading}`);
}

export function removeOldViews(): void {
  const oldestFirst = [...views].sort(([, a], [, b]) => a - b).map(([path]) => path);
  oldestFirst.slice(0, -KEPT).forEach(removeView);
}

/** Puts all screens back as they were when the app started, and so brings native's home screen up. */
export function forgetScreens(): void {
  removeViews();
  startAfresh();
  replaceElementsText();
}

/** The pages stay where they are, but nothing opens in them any more: the next request of each view brings it in afresh. */
export const abandonViews = (): void => views.clear();

/** Puts all screens back as they were when the app started, but for those that were opened since `abandonViews` and `forgetPages`. */
export function forgetAbandonedScreens(): void {
  const isOpenedSince = ({ id, dataset: { pageHtml } }: HTMLElement) =>
    pageHtml ? views.has(pageHtml) : pagesHistory().includes(id);
  replaceElementsText(renewAllBut(findIn(undefined, "body > *").filter(isOpenedSince)));
}

/** Takes all views out of the document: the next request of each brings it in afresh. */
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

let toldAt = Number.NEGATIVE_INFINITY;

/** Says that a screen can't be opened. A missing file leads on to a missing page: the customer is told once. */
export function sayUnavailable(): void {
  syncLoadingIndicator();
  if (performance.now() - toldAt < 1000) return;
  toldAt = performance.now();
  popUp(getText("mes.system_error", "Dịch vụ không sẵn sàng, Quý khách vui lòng thử lại sau."));
}

import { format } from "../../core/values.ts";
import { loadHtml } from "../../native/files.ts";
import { translateElements } from "../../texts/pageTexts.ts";
import { findIn, type SelectorOrElement } from "../elements.ts";
import { moveFocusTo } from "../focus.ts";
import { bindCalls } from "../taps/taps.ts";
import { fillTitle, updateHelpIcon } from "./header.ts";

/** Marks a header or footer that has its content already. */
const MARK = "w3-include-html";

const findEmpty = (page: SelectorOrElement, selector: string) =>
  findIn(page, selector).filter((element) => element.getAttribute(MARK) !== "true");

/** Writes the shared footer into a page's footer element, unless that has `w3-include-html="true"`, as after the first call. */
export function fillFooter(page: HTMLElement): void {
  const empty = () => findEmpty(page, '.footer[data-role="footer"]');
  if (empty().length > 0) useFragment("footer", (html) => empty().forEach((footer) => void writeFragment(footer, html)));
}

/**
 * Writes the back arrow and the title into a page's header element, which has the title in `data-title`. Does nothing if the element has
 * `w3-include-html="true"`, as after the first call.
 */
export function fillHeader(page: HTMLElement): void {
  const empty = () => (page.id === "homePage" ? [] : findEmpty(page, '[data-role="header"]'));
  if (empty().length > 0) useFragment("header", (html) => empty().forEach((header) => void writeHeader(header, html)));
}

/**
 * Writes a header with a search icon into a page. Call it before the page is first shown: after that, the page has the usual header, and
 * nothing happens. A tap on the icon calls the published function `functionName`, such as "AccStatement.searchAccountStatement".
 */
export function fillSearchHeader(pageId: string, functionName: string): void {
  const empty = findEmpty(pageId, '[data-role="header"]');
  // The page may have got the usual header meanwhile
  if (empty.length > 0)
    useFragment("headerSearch", (html) => empty.forEach((header) => void writeHeader(header, format(html, functionName))));
}

/** Preloads the shared header and footer, so that `fillHeader` and `fillFooter` needn't wait for them. */
export function preloadHeaderAndFooter(): void {
  useFragment("header", () => {});
  useFragment("footer", () => {});
}

/** Parses HTML from the app's own files. Scripts in it are removed. */
export function parseAppHtml(html: string): DocumentFragment {
  const template = document.createElement("template");
  template.innerHTML = html;
  for (const script of template.content.querySelectorAll("script")) script.remove();
  return template.content;
}

/** Loaded headers and footers, by path. */
const fragments = new Map<string, string>();

function useFragment(path: string, use: (html: string) => void): void {
  const loaded = fragments.get(path);
  if (loaded) return use(loaded);
  loadHtml(path, (html) => {
    fragments.set(path, html);
    use(html);
  });
}

function writeHeader(header: HTMLElement, html: string): void {
  writeFragment(header, html);
  fillTitle(header);
  updateHelpIcon(header);
}

function writeFragment(container: HTMLElement, html: string): void {
  const hadFocus = container.contains(document.activeElement);
  container.replaceChildren(parseAppHtml(html));
  if (hadFocus) moveFocusTo(findIn(container, "h1"));
  container.setAttribute(MARK, "true");
  translateElements(container);
  bindCalls(container);
}

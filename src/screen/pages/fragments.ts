import { format } from "../../core/values.ts";
import { loadHtml } from "../../native/files.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { findIn, type Ref } from "../elements.ts";
import { moveFocusTo } from "../focus.ts";
import { bindCalls } from "../taps/taps.ts";
import { fillTitle, updateHelpIcon } from "./header.ts";

// The header and footer that all pages share. The attribute marks those that have their content already
const MARK = "w3-include-html";

const emptyIn = (page: Ref, selector: string) =>
  findIn(page, selector).filter((element) => element.getAttribute(MARK) !== "true");

/** Writes the shared footer into a page, unless it has one. */
export function fillFooter(page: HTMLElement): void {
  const empty = () => emptyIn(page, '.footer[data-role="footer"]');
  if (empty().length > 0) useFragment("footer", (html) => empty().forEach((footer) => void writeFragment(footer, html)));
}

/** Writes the shared header into a page, unless it has one. The home page gets none. */
export function fillHeader(page: HTMLElement): void {
  const empty = () => (page.id === "homePage" ? [] : emptyIn(page, '[data-role="header"]'));
  if (empty().length > 0) useFragment("header", (html) => empty().forEach((header) => void writeHeader(header, html)));
}

/** Writes a header with a search icon into a page. `call` names the published function behind the icon. */
export function fillSearchHeader(pageId: string, call: string): void {
  const empty = emptyIn(pageId, '[data-role="header"]');
  // The page may have got the usual header meanwhile
  if (empty.length > 0)
    useFragment("headerSearch", (html) => empty.forEach((header) => void writeHeader(header, format(html, call))));
}

/** Loads header and footer ahead, so that the first page appears complete. */
export function fetchFragments(): void {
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

function writeFragment(place: HTMLElement, html: string): void {
  const isLeft = place.contains(document.activeElement);
  place.replaceChildren(parseAppHtml(html));
  if (isLeft) moveFocusTo(findIn(place, "h1"));
  place.setAttribute(MARK, "true");
  replaceElementsText(place);
  bindCalls(place);
}

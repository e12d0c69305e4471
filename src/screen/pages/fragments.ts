import { format } from "../../core/values.ts";
import { loadHtml } from "../../native/files.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { findIn, type Ref } from "../elements.ts";
import { goOnAt } from "../focus.ts";
import { bindCalls } from "../taps/taps.ts";
import { showHelpIcon, showTitle } from "./header.ts";

// The header and the footer that the pages share. An element that has its content, by hand or from here, carries a mark.
const MARK = "w3-include-html";

const emptyIn = (page: Ref, selector: string) =>
  findIn(page, selector).filter((element) => element.getAttribute(MARK) !== "true");

export function fillFooter(page: HTMLElement): void {
  const empty = () => emptyIn(page, '.footer[data-role="footer"]');
  if (empty().length > 0) withFragment("footer", (html) => empty().forEach((footer) => void fill(footer, html)));
}

export function fillHeader(page: HTMLElement): void {
  const empty = () => (page.id === "homePage" ? [] : emptyIn(page, '[data-role="header"]'));
  if (empty().length > 0) withFragment("header", (html) => empty().forEach((header) => void fillOneHeader(header, html)));
}

/** The same with an icon to search, which calls a published function. */
export function fillSearchHeader(pageId: string, call: string): void {
  const empty = emptyIn(pageId, '[data-role="header"]');
  // The page may have come up meanwhile, with the usual header
  if (empty.length > 0)
    withFragment("headerSearch", (html) => empty.forEach((header) => void fillOneHeader(header, format(html, call))));
}

/** Fetches both before a page needs them: it then comes up complete. */
export function fetchFragments(): void {
  withFragment("header", () => {});
  withFragment("footer", () => {});
}

/** Markup of the app's own files. Scripts in it don't run. */
export function parseMarkup(html: string): DocumentFragment {
  const template = document.createElement("template");
  template.innerHTML = html;
  for (const script of template.content.querySelectorAll("script")) script.remove();
  return template.content;
}

/** What has been fetched, by its path. */
const fragments = new Map<string, string>();

function withFragment(path: string, use: (html: string) => void): void {
  const kept = fragments.get(path);
  if (kept) return use(kept);
  loadHtml(path, (html) => {
    fragments.set(path, html);
    use(html);
  });
}

function fillOneHeader(header: HTMLElement, html: string): void {
  fill(header, html);
  showTitle(header);
  showHelpIcon(header);
}

function fill(place: HTMLElement, html: string): void {
  const isLeft = place.contains(document.activeElement);
  place.replaceChildren(parseMarkup(html));
  if (isLeft) goOnAt(findIn(place, "h1"));
  place.setAttribute(MARK, "true");
  replaceElementsText(place);
  bindCalls(place);
}

import { log } from "../../core/log.ts";
import { formatted, setHtml } from "../../core/markup.ts";
import { serviceOnScreen } from "../../core/service.ts";
import { format } from "../../core/values.ts";
import { loadHtml } from "../../native/files.ts";
import { replaceElementsText } from "../../texts/pageTexts.ts";
import { findIn } from "../elements.ts";
import { setEvalFnClick } from "../taps/taps.ts";

// The header and the footer that the pages share. An element that has its content, by hand or from here, carries a mark.
const MARK = "w3-include-html";
const isFilled = (el: Element): boolean => el.getAttribute(MARK) === "true";

/** Fills the footers of pages. */
export function loadFooter(path: string, pageIds: string[], failed?: () => void): void {
  const empty = () => pageIds.flatMap((id) => findIn(id, '.footer[data-role="footer"]')).filter((footer) => !isFilled(footer));
  if (!path || empty().length === 0) return;
  withFragment(path, (html) => empty().forEach((footer) => void fill(footer, html)), failed);
}

export const loadFooterOne = (path: string, pageId: string, failed?: () => void): void => loadFooter(path, [pageId], failed);

/**
 * Fills the header of a page, unless it is filled already; `done` runs once it is. With `search` set to "headerSearch" the
 * fragment has a search icon, whose tap calls the published function `functionName`.
 */
export function loadHeaderOne(path: string, pageId: string, done?: () => void, search?: string, functionName = ""): void {
  if (!path || pageId === "homePage") return;
  const empty = findIn(pageId, '[data-role="header"]').filter((header) => !isFilled(header));
  if (empty.length === 0) {
    log("loadHeaderOne: Header đã load trước đó: ", pageId);
    return;
  }
  withFragment(path, (html) => {
    for (const header of empty) {
      // The page may have been given its search header meanwhile
      if (isFilled(header) && !search) continue;
      fill(header, search ? format(html, functionName) : html);
      showTitle(header);
      showHeaderIcons(header);
    }
    done?.();
  });
}

/** Fetches both before a page needs them: it then comes up complete. */
export function fetchFragments(): void {
  withFragment("header", () => {});
  withFragment("footer", () => {});
}

/** A header element names its page's title in `data-title`, also before the header has its content. */
export function showTitle(header: HTMLElement): void {
  const { title } = header.dataset;
  if (title !== undefined) for (const place of findIn(header, ".title-page")) setHtml(place, formatted(title));
}

/** The help icon is there for services with a guide. */
export function showHeaderIcons(within: HTMLElement): void {
  const { hasGuide } = serviceOnScreen();
  for (const icon of findIn(within, ".ic.ic_alert")) icon.hidden = !hasGuide;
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

function withFragment(path: string, use: (html: string) => void, failed?: () => void): void {
  const kept = fragments.get(path);
  if (kept) return use(kept);
  loadHtml(
    path,
    (html) => {
      fragments.set(path, html);
      use(html);
    },
    failed,
  );
}

function fill(place: HTMLElement, html: string): void {
  place.replaceChildren(parseMarkup(html));
  place.setAttribute(MARK, "true");
  replaceElementsText(place);
  setEvalFnClick(place);
}

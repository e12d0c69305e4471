import { log } from "../../core/log.ts";
import { bankTextToHtml, type SafeHtml, setHtml, text, toSafeHtml } from "../../core/markup.ts";
import { serviceOnScreen } from "../../core/service.ts";
import { openNativeGuide } from "../../native/screens.ts";
import { find, findIn, type SelectorOrElement, showIf } from "../elements.ts";

/** Writes the title of a page. If its header isn't loaded yet, the title appears with it. Without a title, does nothing. */
export function setTitle(page: SelectorOrElement, title?: string | SafeHtml): void {
  if (!page) return log("page param is missing");
  if (!title) return log("title param is missing");
  writeTitle(page, text(bankTextToHtml(title)));
}

/** Writes the text in a header's `data-title` into its heading. Does nothing if the header has no such attribute. */
export function fillTitle(header: HTMLElement): void {
  const { title } = header.dataset;
  if (title !== undefined) for (const heading of findIn(header, ".title-page")) setHtml(heading, toSafeHtml(title));
}

/** Writes the titles that have a text key into their headings again. Call it when the texts have changed. */
export function refreshTitles(): void {
  findIn(undefined, "[data-role=header][data-translation]").forEach(fillTitle);
}

/** Shows the help icon in a page or header if the bank has a guide to `serviceOnScreen()`, else hides it. */
export function updateHelpIcon(container: HTMLElement): void {
  const { hasGuide } = serviceOnScreen();
  showIf(findIn(container, ".ic.ic_alert"), hasGuide);
}

/** Opens native's guide to `serviceOnScreen()`. Does nothing if there is no service. */
export function openServiceGuide(): void {
  const { categoryCode, providerCode } = serviceOnScreen();
  if (categoryCode) openNativeGuide({ type: "CATEGORY", categoryCode, providerCode });
}

function writeTitle(page: SelectorOrElement, title: SafeHtml): void {
  for (const el of find(page)) {
    for (const header of findIn(el, '[data-role="header"]')) header.dataset.title = title.html;
    for (const heading of findIn(el, ".title-page")) setHtml(heading, title);
  }
}

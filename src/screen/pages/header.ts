import { log } from "../../core/log.ts";
import { bankTextToHtml, type Safe, setHtml, text, toSafeHtml } from "../../core/markup.ts";
import { serviceOnScreen } from "../../core/service.ts";
import { userGuide } from "../../native/screens.ts";
import { find, findIn, type Ref, showIf } from "../elements.ts";

/** Writes the title of a page. If its header isn't loaded yet, it gets the title later. */
export function setTitle(page: Ref, title?: string | Safe): void {
  if (!page) return log("page param is missing");
  if (!title) return log("title param is missing");
  writeTitle(page, text(bankTextToHtml(title)));
}

/** Writes the title that a header has in `data-title` into its heading, if both are there. */
export function fillTitle(header: HTMLElement): void {
  const { title } = header.dataset;
  if (title !== undefined) for (const place of findIn(header, ".title-page")) setHtml(place, toSafeHtml(title));
}

/** Writes the titles of all pages again. Call it when the texts have changed. */
export function refreshTitles(): void {
  findIn(undefined, "[data-role=header][data-translation]").forEach(fillTitle);
}

/** Shows the help icon if the service on screen has a guide, else hides it. */
export function updateHelpIcon(within: HTMLElement): void {
  const { hasGuide } = serviceOnScreen();
  showIf(findIn(within, ".ic.ic_alert"), hasGuide);
}

/** Opens native's guide to the service on screen. */
export function openServiceGuide(): void {
  const { categoryCode, providerCode } = serviceOnScreen();
  if (categoryCode) userGuide({ type: "CATEGORY", categoryCode, providerCode });
}

function writeTitle(page: Ref, title: Safe): void {
  for (const el of find(page)) {
    for (const header of findIn(el, '[data-role="header"]')) header.dataset.title = title.html;
    for (const place of findIn(el, ".title-page")) setHtml(place, title);
  }
}

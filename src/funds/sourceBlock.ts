import { loadingIcon, safe } from "../core/markup.ts";
import { formatWithCurrency } from "../platform/widgets/money.ts";
import { findIn, showIf, showPicture } from "../screen/elements.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { getText } from "../texts/texts.ts";
import type { Source } from "./functions.ts";
import { showSourceRows } from "./sourceList.ts";
import { chosenSourceNumber } from "./sources.ts";

// The source block is the part of a page that shows what the customer pays from, with the list to choose another source.

/** Empties the part of a page that shows what the customer pays from, and shows a loading icon in it. */
export function showSourcesLoading(page: string): void {
  write(page, ".source-number, .source-amount", loadingIcon);
  write(page, ".source-name", "");
  showIcon(page);
  markAsList(page, false);
  setListOpen(page, false);
}

/** Shows a source's name, number and icon on the page. For the only wallet in `all`, the number is the customer's phone number. */
export function showSource(page: string, source: Source, all: Source[]): void {
  write(page, ".source-name", source.sourceObjectName ?? "");
  write(page, ".source-number", chosenSourceNumber(source, all));
  showIcon(page, source.icon);
}

/** Shows a text on the page in place of a source. */
export const showNoSource = (page: string, text: string): void => write(page, ".source-number", text);

/** Shows the chosen source's balance on the page, or a loading icon until it is known. If `hasFailed`, offers to try again. */
export function showSourceBalance(page: string, balance: number | undefined, hasFailed: boolean): void {
  const known = formatWithCurrency(balance);
  const withTryAgain = safe`${known || "_"} <span class="number">${getText("common.tryagain")}</span>`;
  write(page, ".source-amount", hasFailed ? withTryAgain : known || loadingIcon);
}

/** Fills the page's list of sources, but doesn't open it. A tap on a source closes the list and passes the source to `onPick`. */
export function fillSourceList(page: string, sources: Source[], onPick: (source: Source) => void): void {
  for (const list of findIn(page, ".source-list")) {
    showSourceRows(list, sources, (source) => {
      setListOpen(page, false);
      findIn(page, ".source-ct .dropdown-label")[0]?.focus({ preventScroll: true });
      onPick(source);
    });
  }
  markAsList(page, sources.length > 1);
}

export const openOrCloseList = (page: string): void => setListOpen(page, findIn(page, ".source-list")[0]?.hidden === true);

function setListOpen(page: string, isOpen: boolean): void {
  showIf(findIn(page, ".source-list"), isOpen);
  for (const button of findIn(page, ".source-ct .dropdown-label")) button.ariaExpanded = String(isOpen);
}

const write = (page: string, selector: string, value: unknown) => writeValue(findIn(page, selector), value);

function markAsList(page: string, isList: boolean): void {
  for (const caption of findIn(page, "p.source-type")) caption.classList.toggle("arrow-down", isList);
}

const showIcon = (page: string, address?: string): void => showPicture(findIn(page, "img.source-icon"), address);

import { loadingIcon, safe } from "../core/markup.ts";
import { money } from "../platform/widgets/money.ts";
import { findIn, showIf, showPicture } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { getText } from "../texts/texts.ts";
import type { Source } from "./functions.ts";
import { showSourceList } from "./sourceList.ts";
import { numberInBlock } from "./sources.ts";

// The block of a page that shows what the customer pays from, with the list to choose another source.

/** Empties the source block and shows that sources are loading. */
export function showSourcesLoading(page: string): void {
  write(page, ".source-number, .source-amount", loadingIcon);
  write(page, ".source-name", "");
  showIcon(page);
  markAsList(page, false);
  setListOpen(page, false);
}

/** Shows the chosen source in the block. `all` isn't shown: it only tells whether the source is the customer's only wallet. */
export function showSource(page: string, source: Source, all: Source[]): void {
  write(page, ".source-name", source.sourceObjectName ?? "");
  write(page, ".source-number", numberInBlock(source, all));
  showIcon(page, source.icon);
}

/** Shows the text `none` in place of a source. */
export const showNoSource = (page: string, none: string): void => write(page, ".source-number", none);

/** Shows the balance, or a loading icon while it is unknown. After a failure, shows "Try again" behind it. */
export function showBalance(page: string, balance: number | undefined, hasFailed: boolean): void {
  const known = money(balance);
  const again = safe`${known || "_"} <span class="number">${getText("common.tryagain")}</span>`;
  write(page, ".source-amount", hasFailed ? again : known || loadingIcon);
}

/** Fills the block's list of sources. `picked` runs when the customer taps one. */
export function fillSourceList(page: string, sources: Source[], picked: (source: Source) => void): void {
  for (const list of findIn(page, ".source-list")) {
    showSourceList(list, sources, (source) => {
      setListOpen(page, false);
      findIn(page, ".source-ct .dropdown-label")[0]?.focus({ preventScroll: true });
      picked(source);
    });
  }
  markAsList(page, sources.length > 1);
}

export const toggleListInBlock = (page: string): void => setListOpen(page, findIn(page, ".source-list")[0]?.hidden === true);

function setListOpen(page: string, isOpen: boolean): void {
  showIf(findIn(page, ".source-list"), isOpen);
  for (const button of findIn(page, ".source-ct .dropdown-label")) button.ariaExpanded = String(isOpen);
}

const write = (page: string, selector: string, value: unknown) => setValueElement(findIn(page, selector), value);

function markAsList(page: string, isList: boolean): void {
  for (const caption of findIn(page, "p.source-type")) caption.classList.toggle("arrow-down", isList);
}

const showIcon = (page: string, address?: string): void => showPicture(findIn(page, "img.source-icon"), address);

import { join, loadingIcon, type Safe, safe, setHtml } from "../../core/markup.ts";
import { sessionScope } from "../../core/scope.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { fillLongList } from "../../screen/lists/longList.ts";
import { removeRow } from "../../screen/lists/slidingRows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Category, Notice } from "../functions.ts";
import { readingRow, tickRow } from "./rows.ts";

export const LIST_PAGE = "alertPage";

/** What the list page shows. */
export interface Listing {
  /** All categories when none is given. */
  category?: Category;
  /** Whose notices are among them: nobody's for a signed-out customer. */
  userId: string;
  /** In the bank's order. Deleted ones stay here, marked as such, in case that the bank refuses. */
  notices: Notice[];
  isEditing: boolean;
  open(notice: Notice): void;
  remove(notice: Notice): void;
  /** Asks for the list again. */
  reload(): void;
}

let listing: Listing | undefined;
let session = sessionScope();

/** The next customer has their own. */
export const shownListing = (): Listing | undefined => (session.isOver() ? undefined : listing);

export const isThere = ({ viewStatus }: Notice): boolean => viewStatus !== "C";

/** Ids count within a category. */
export const keyOf = ({ nsType, id }: Notice): string => `${nsType}${id}`;

/** A new list is on its way. */
export function expectList(next: Listing): void {
  listing = next;
  session = sessionScope();
  const place = next.category ? { U: 1, S: 2, N: 3 }[next.category] : 0;
  for (const tabs of findIn(undefined, ".footer-new")) {
    for (const [i, tab] of find(tabs.children).entries()) {
      tab.classList.toggle("active", i === place);
      tab.ariaCurrent = String(i === place);
    }
  }
  drawInstead(safe`<li class="empty">${loadingIcon}</li>`);
}

/** The list couldn't be had: "no notices" would be a lie. */
export function offerToReload(): void {
  const reload = shownListing()?.reload;
  drawInstead(safe`<li class="empty"><p>${say("Chưa tải được thông báo.", "The notifications couldn't be loaded.")}</p>
    <button type="button" class="btn plain">${getText("common.tryagain")}</button></li>`);
  bindClick(findIn("alertPage_list", "button"), () => reload?.());
}

export function drawList(): void {
  const listing = shownListing();
  if (!listing) return;
  const { notices, isEditing } = listing;
  if (!notices.some(isThere)) {
    drawInstead(safe`<li class="empty">${say("Quý khách chưa có thông báo nào.", "You have no notifications yet.")}</li>`);
  } else if (isEditing) {
    drawInstead(join(...notices.filter(isThere).map((notice) => tickRow(notice, keyOf(notice)))));
  } else {
    for (const list of find("alertPage_list")) drawRows(list, listing);
  }
}

function drawRows(list: HTMLElement, { notices, open, remove }: Listing): void {
  const mayDelete = isSignedIn();
  const rowFor = (notice: Notice) => {
    const row = readingRow(notice, () => open(notice), mayDelete ? () => remove(notice) : undefined);
    rowOf.set(notice, row);
    return row;
  };
  // Whoever has scrolled down stays where they are
  fillLongList(list, notices.filter(isThere), rowFor, list.childElementCount);
  showEditButton();
}

/** Shows what has become of one notice, without drawing the others again. */
export function updateRow(notice: Notice): void {
  const row = rowOf.get(notice);
  if (!row?.isConnected) return;
  if (!isThere(notice)) {
    const shown = listing;
    removeRow(row).then(() => {
      if (shown === listing && !shown?.notices.some(isThere)) drawList();
    });
    return;
  }
  for (const content of findIn(row, ".alert-content")) content.classList.toggle("viewed", notice.viewStatus === "Y");
  showIf(findIn(row, ".unread"), notice.viewStatus !== "Y");
}

const rowOf = new WeakMap<Notice, HTMLElement>();

function drawInstead(rows: Safe): void {
  for (const list of find("alertPage_list")) setHtml(list, rows);
  showEditButton();
}

function showEditButton(): void {
  for (const button of find("alertPage_editBtn"))
    button.hidden = !isSignedIn() || !findIn("alertPage_list", ".alert-content").length;
}

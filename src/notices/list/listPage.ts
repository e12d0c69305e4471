import { join, loadingIcon, type Safe, safe, setHtml } from "../../core/markup.ts";
import { sessionScope } from "../../core/scope.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { fillLongList } from "../../screen/lists/longList.ts";
import { removeRow } from "../../screen/lists/slidingRows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import type { Category, Notice } from "../functions.ts";
import { checkboxRow, noticeRow } from "./rows.ts";

export const LIST_PAGE = "alertPage";

/** The list of notices on the list page, loading or loaded. */
export interface Listing {
  /** The only category in the list. Undefined for all. */
  category?: Category;
  /** The customer whose personal notices are in the list. "" for a signed-out one. */
  userId: string;
  /** In the bank's order. Deleted ones stay here, marked as such, in case the bank refuses to delete them. */
  notices: Notice[];
  /** True while the customer chooses notices to mark as read or delete. */
  isEditing: boolean;
  open(notice: Notice): void;
  remove(notice: Notice): void;
  /** Loads the list again from the bank. */
  reload(): void;
}

let listing: Listing | undefined;
let session = sessionScope();

/** Returns the list of the list page, or undefined if none was opened in this session. */
export const shownListing = (): Listing | undefined => (session.isOver() ? undefined : listing);

/** True unless the notice was deleted. */
export const isListed = ({ viewStatus }: Notice): boolean => viewStatus !== "C";

/** Returns a notice's key, which is unique among all categories. Its id alone isn't. */
export const noticeKey = ({ nsType, id }: Notice): string => `${nsType}${id}`;

/** Starts a new list on the list page, which is shown as loading. Once its notices are there, `drawList` shows them. */
export function startListing(next: Listing): void {
  listing = next;
  session = sessionScope();
  const place = next.category ? { U: 1, S: 2, N: 3 }[next.category] : 0;
  for (const tabs of findIn(undefined, ".footer-new")) {
    for (const [i, tab] of find(tabs.children).entries()) {
      tab.classList.toggle("active", i === place);
      tab.ariaCurrent = String(i === place);
    }
  }
  replaceRows(safe`<li class="empty">${loadingIcon}</li>`);
}

/** Shows that the list couldn't be loaded, with a button to try again. */
export function showReloadButton(): void {
  const reload = shownListing()?.reload;
  replaceRows(safe`<li class="empty"><p>${say("Chưa tải được thông báo.", "The notifications couldn't be loaded.")}</p>
    <button type="button" class="btn plain">${getText("common.tryagain")}</button></li>`);
  bindClick(findIn("alertPage_list", "button"), () => reload?.());
}

/** Draws the rows of the list, with check boxes while the customer chooses notices. */
export function drawList(): void {
  const listing = shownListing();
  if (!listing) return;
  const { notices, isEditing } = listing;
  if (!notices.some(isListed)) {
    replaceRows(safe`<li class="empty">${say("Quý khách chưa có thông báo nào.", "You have no notifications yet.")}</li>`);
  } else if (isEditing) {
    replaceRows(join(...notices.filter(isListed).map((notice) => checkboxRow(notice, noticeKey(notice)))));
  } else {
    for (const list of find("alertPage_list")) drawRows(list, listing);
  }
}

function drawRows(list: HTMLElement, { notices, open, remove }: Listing): void {
  const mayDelete = isSignedIn();
  const rowFor = (notice: Notice) => {
    const row = noticeRow(notice, () => open(notice), mayDelete ? () => remove(notice) : undefined);
    rowOf.set(notice, row);
    return row;
  };
  // As many rows at once as before: a customer who has scrolled down stays where they are
  fillLongList(list, notices.filter(isListed), rowFor, list.childElementCount);
  updateEditButton();
}

/** Shows a notice's new status in its row, and removes the row of a deleted one. The other rows stay as they are. */
export function updateRow(notice: Notice): void {
  const row = rowOf.get(notice);
  if (!row?.isConnected) return;
  if (!isListed(notice)) {
    const shown = listing;
    removeRow(row).then(() => {
      if (shown === listing && !shown?.notices.some(isListed)) drawList();
    });
    return;
  }
  for (const content of findIn(row, ".alert-content")) content.classList.toggle("viewed", notice.viewStatus === "Y");
  showIf(findIn(row, ".unread"), notice.viewStatus !== "Y");
}

const rowOf = new WeakMap<Notice, HTMLElement>();

function replaceRows(rows: Safe): void {
  for (const list of find("alertPage_list")) setHtml(list, rows);
  updateEditButton();
}

function updateEditButton(): void {
  for (const button of find("alertPage_editBtn"))
    button.hidden = !isSignedIn() || !findIn("alertPage_list", ".alert-content").length;
}

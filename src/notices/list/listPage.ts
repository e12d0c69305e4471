import { joinHtml, loadingIcon, type SafeHtml, safe, setHtml } from "../../core/markup.ts";
import { sessionScope } from "../../core/scope.ts";
import { find, findIn, showIf } from "../../screen/elements.ts";
import { retryRow } from "../../screen/lists/listRows.ts";
import { fillLongList } from "../../screen/lists/longList.ts";
import { removeRow } from "../../screen/lists/slidingRows.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { isSignedIn } from "../../session/user.ts";
import { say } from "../../texts/texts.ts";
import type { Notice, NoticeCategory } from "../functions.ts";
import { checkboxRow, noticeRow } from "./rows.ts";

export const LIST_PAGE = "alertPage";

/** The list of notices on the list page, loading or loaded. */
export interface NoticeList {
  /** The category of the notices. Undefined for all. */
  category?: NoticeCategory;
  /** The customer whose personal notices are in the list. "" for a signed-out one. */
  userId: string;
  /** In the bank's order. Deleted notices stay in the list with the status "C", as the bank may refuse to delete them. */
  notices: Notice[];
  /** True while the notices have check boxes, for marking several as read or deleting them. */
  isEditing: boolean;
  open(notice: Notice): void;
  remove(notice: Notice): void;
  reload(): void;
}

let noticeList: NoticeList | undefined;
let session = sessionScope();

/** Returns the list of notices that was opened last, or undefined if there is none in this session. */
export const currentList = (): NoticeList | undefined => (session.isOver() ? undefined : noticeList);

/** True unless the customer has deleted the notice. */
export const isListed = ({ viewStatus }: Notice): boolean => viewStatus !== "C";

/** Returns a notice's key, which is unique among all categories. Its id alone isn't. */
export const noticeKey = ({ nsType, id }: Notice): string => `${nsType}${id}`;

/** Shows `newList` on the page of notices as loading. Then open the page, put the notices into `newList.notices` and call `drawList`. */
export function startLoadingList(newList: NoticeList): void {
  noticeList = newList;
  session = sessionScope();
  const activeTab = newList.category ? { U: 1, S: 2, N: 3 }[newList.category] : 0;
  for (const tabs of findIn(undefined, ".footer-new")) {
    for (const [i, tab] of find(tabs.children).entries()) {
      tab.classList.toggle("active", i === activeTab);
      tab.ariaCurrent = String(i === activeTab);
    }
  }
  replaceRows(safe`<li class="empty">${loadingIcon}</li>`);
}

/** Shows that the list of notices couldn't be loaded, with a button that loads it again. */
export function showReloadButton(): void {
  const reload = currentList()?.reload;
  replaceRows(retryRow(say("Chưa tải được thông báo.", "The notifications couldn't be loaded.")));
  bindClick(findIn("alertPage_list", "button"), () => reload?.());
}

/** Draws all rows of the list of notices, with check boxes while the customer edits it. */
export function drawList(): void {
  const noticeList = currentList();
  if (!noticeList) return;
  const { notices, isEditing } = noticeList;
  if (!notices.some(isListed)) {
    replaceRows(safe`<li class="empty">${say("Quý khách chưa có thông báo nào.", "You have no notifications yet.")}</li>`);
  } else if (isEditing) {
    replaceRows(joinHtml(...notices.filter(isListed).map((notice) => checkboxRow(notice, noticeKey(notice)))));
  } else {
    for (const list of find("alertPage_list")) drawRows(list, noticeList);
  }
}

function drawRows(list: HTMLElement, { notices, open, remove }: NoticeList): void {
  const mayDelete = isSignedIn();
  const rowFor = (notice: Notice) => {
    const row = noticeRow(notice, () => open(notice), mayDelete ? () => remove(notice) : undefined);
    rowOf.set(notice, row);
    return row;
  };
  // Draws as many rows at once as before, so that the customer's place in the list stays
  fillLongList(list, notices.filter(isListed), rowFor, list.childElementCount);
  updateEditButton();
}

/** Shows a notice's new status in its row, or removes the row of a deleted one. `notice` must be the list's own record, not a copy. */
export function updateRow(notice: Notice): void {
  const row = rowOf.get(notice);
  if (!row?.isConnected) return;
  if (!isListed(notice)) {
    const shown = noticeList;
    removeRow(row).then(() => {
      if (shown === noticeList && !shown?.notices.some(isListed)) drawList();
    });
    return;
  }
  for (const content of findIn(row, ".alert-content")) content.classList.toggle("viewed", notice.viewStatus === "Y");
  showIf(findIn(row, ".unread"), notice.viewStatus !== "Y");
}

const rowOf = new WeakMap<Notice, HTMLElement>();

function replaceRows(rows: SafeHtml): void {
  for (const list of find("alertPage_list")) setHtml(list, rows);
  updateEditButton();
}

function updateEditButton(): void {
  for (const el of find("alertPage_editBtn")) el.hidden = !isSignedIn() || !findIn("alertPage_list", ".alert-content").length;
}

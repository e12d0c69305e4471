import type { RequestFields } from "../backend/functions.ts";
import { query } from "../backend/query.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { user } from "../session/user.ts";
import { beginCountRequest } from "./counts.ts";
import type { Category, Notice } from "./functions.ts";
import { drawList, isListed, noticeKey, shownListing, updateRow } from "./list/listPage.ts";

/** Marks a notice as read, in the list and at the bank. If that fails, it is unread again and the customer isn't told. */
export function markRead(opened: Notice): void {
  const notice = shownListing()?.notices.find((listed) => noticeKey(listed) === noticeKey(opened)) ?? opened;
  if (notice.viewStatus !== "N") return;
  saveStatus([notice], "Y", { nsType: notice.nsType, userId: user().id, userName: user().name }, true);
}

/** Marks a notice as read by its id and category, for callers that don't have the notice itself. */
export const markReadById = (id: string, nsType: Category): void => markRead({ id, nsType, viewStatus: "N" });

/** Deletes a notice from the list and at the bank. If that fails, the customer is told and the notice is back. */
export function deleteNotice(notice: Notice): void {
  saveStatus([notice], "C", { nsType: notice.nsType, userId: user().id });
}

/** Marks notices as read ("Y") or deletes them ("C"), in the list and at the bank. If that fails, it is undone and the customer is told. */
export const markOrDeleteNotices = (notices: Notice[], status: "Y" | "C"): void => saveStatus(notices, status);

/** Shows a new status at once and sends it to the bank. If that fails, the old one is shown again. */
function saveStatus(
  notices: Notice[],
  status: "Y" | "C",
  about: Partial<RequestFields<"updateUserViewStatus">> = {},
  isQuiet = false,
): void {
  const before = notices.map(({ viewStatus }) => viewStatus);
  const countRequest = beginCountRequest(notices);
  for (const notice of notices) {
    notice.viewStatus = status;
    updateRow(notice);
  }
  const listing = shownListing();
  let isDone = false;
  const ids = notices.map(({ nsType, id }) => ({ dataType: nsType, dataValue: id }));
  query(
    "updateUserViewStatus",
    { ids, status, ...about },
    {
      dialog: isQuiet ? DIALOG_MODE.HIDDEN : DIALOG_MODE.ALWAYS,
      done(answer) {
        isDone = true;
        countRequest.answered(answer);
        // The bank sends only the newest notices, and may have more
        if (status === "C" && listing === shownListing() && !listing?.notices.some(isListed)) listing?.reload();
      },
      ended() {
        if (isDone) return;
        countRequest.failed();
        for (const [i, notice] of notices.entries()) if (notice.viewStatus === status) notice.viewStatus = before[i];
        // While the customer chooses notices, a new drawing would undo their choice. The list is drawn again when they end that
        if (listing === shownListing() && !listing?.isEditing) drawList();
      },
    },
  );
}

import type { RequestFields } from "../backend/functions.ts";
import { query } from "../backend/query.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { user } from "../session/user.ts";
import { startCountUpdate } from "./counts.ts";
import type { Notice, NoticeCategory } from "./functions.ts";
import { currentList, drawList, isListed, noticeKey, updateRow } from "./list/listPage.ts";

/** Marks a notice as read, in the list and at the bank. If that fails, the notice becomes unread again, without a message. */
export function markRead(opened: Notice): void {
  const notice = currentList()?.notices.find((listed) => noticeKey(listed) === noticeKey(opened)) ?? opened;
  if (notice.viewStatus !== "N") return;
  saveStatus([notice], "Y", { nsType: notice.nsType, userId: user().id, userName: user().userName }, true);
}

/** Marks the notice with this id and category as read. */
export const markReadById = (id: string, nsType: NoticeCategory): void => markRead({ id, nsType, viewStatus: "N" });

/** Deletes a notice from the list and at the bank, without asking the customer. If the bank fails to delete it, it is shown again. */
export function deleteNotice(notice: Notice): void {
  saveStatus([notice], "C", { nsType: notice.nsType, userId: user().id });
}

/** Marks notices as read ("Y") or deletes them ("C"), in the list and at the bank. If that fails, the list changes back. */
export const markOrDeleteNotices = (notices: Notice[], status: "Y" | "C"): void => saveStatus(notices, status);

/** Shows a new status at once and sends it to the bank. If that fails, the old status comes back. With `isSilent` no message is shown. */
function saveStatus(
  notices: Notice[],
  status: "Y" | "C",
  about: Partial<RequestFields<"updateUserViewStatus">> = {},
  isSilent = false,
): void {
  const before = notices.map(({ viewStatus }) => viewStatus);
  const countUpdate = startCountUpdate(notices);
  for (const notice of notices) {
    notice.viewStatus = status;
    updateRow(notice);
  }
  const noticeList = currentList();
  let isDone = false;
  const ids = notices.map(({ nsType, id }) => ({ dataType: nsType, dataValue: id }));
  query(
    "updateUserViewStatus",
    { ids, status, ...about },
    {
      dialog: isSilent ? DIALOG_MODE.HIDDEN : DIALOG_MODE.ALWAYS,
      done(answer) {
        isDone = true;
        countUpdate.answered(answer);
        // The bank sends only the newest notices, and may have more
        if (status === "C" && noticeList === currentList() && !noticeList?.notices.some(isListed)) noticeList?.reload();
      },
      ended() {
        if (isDone) return;
        countUpdate.failed();
        for (const [i, notice] of notices.entries()) if (notice.viewStatus === status) notice.viewStatus = before[i];
        // Without notices, the list may still be loading or have failed, and a new drawing would say that the customer has none
        if (!noticeList?.notices.length || noticeList !== currentList()) return;
        // While the customer ticks notices, a new drawing would remove the ticks. The list is drawn again when they are done
        if (!noticeList.isEditing) drawList();
      },
    },
  );
}

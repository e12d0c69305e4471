import type { Ask } from "../backend/functions.ts";
import { query } from "../backend/query.ts";
import { DIALOG_MODE } from "../core/constants.ts";
import { user } from "../session/user.ts";
import { askCounts } from "./counts.ts";
import type { Category, Notice } from "./functions.ts";
import { drawList, isThere, keyOf, shownListing, updateRow } from "./list/listPage.ts";

/** The customer has opened a notice, wherever it came from: the list shows it as read, too. */
export function markRead(opened: Notice): void {
  const notice = shownListing()?.notices.find((listed) => keyOf(listed) === keyOf(opened)) ?? opened;
  if (notice.viewStatus !== "N") return;
  // Nobody need hear that this has failed: the notice is unread again
  change([notice], "Y", { nsType: notice.nsType, userId: user().id, userName: user().name }, true);
}

/** For a notice that is known by its codes alone. */
export const updateAlertViewStatus = (id: string, nsType: Category): void => markRead({ id, nsType, viewStatus: "N" });

export function deleteOne(notice: Notice): void {
  change([notice], "C", { nsType: notice.nsType, userId: user().id });
}

export const changeMany = (notices: Notice[], status: "Y" | "C"): void => change(notices, status);

/** Shows the change at once, and takes it back when the bank doesn't make it. */
function change(notices: Notice[], status: "Y" | "C", about: Partial<Ask<"updateUserViewStatus">> = {}, isQuiet = false): void {
  const before = notices.map(({ viewStatus }) => viewStatus);
  const counts = askCounts(notices);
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
        counts.answered(answer);
        // The bank may have more than it has sent
        if (status === "C" && listing === shownListing() && !listing?.notices.some(isThere)) listing?.reload();
      },
      ended() {
        if (isDone) return;
        counts.failed();
        for (const [i, notice] of notices.entries()) if (notice.viewStatus === status) notice.viewStatus = before[i];
        // Whoever is choosing some keeps their choice, and sees the others afterwards
        if (listing === shownListing() && !listing?.isEditing) drawList();
      },
    },
  );
}

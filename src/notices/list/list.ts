import type { Answer } from "../../backend/functions.ts";
import { askQuietly } from "../../backend/query.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { format, toArray } from "../../core/values.ts";
import { deviceId } from "../../native/device.ts";
import { closeKeyboard } from "../../native/keyboard.ts";
import { fetchLastUserName } from "../../native/storedData.ts";
import { onPageEvent } from "../../platform/documentPages.ts";
import { find, findIn, hide, show } from "../../screen/elements.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { openSignInDialog } from "../../session/prompt.ts";
import { isSignedIn, user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { completeCounts, startCountUpdate } from "../counts.ts";
import { openNotice } from "../detail/detail.ts";
import type { Notice, NoticeCategory } from "../functions.ts";
import { deleteNotice } from "../status.ts";
import { stopEditing } from "./edit.ts";
import { currentList, drawList, LIST_PAGE, type NoticeList, showReloadButton, startLoadingList } from "./listPage.ts";

/** In ms, the time until the next try to open the list if the phone's id isn't known yet. */
const DEVICE_ID_RETRY = 2000;
const MAX_NOTICES = 50;
const CATEGORIES: NoticeCategory[] = ["U", "S", "N"];

/**
 * Opens the list of all notices or of one `NoticeCategory`. Signed-out customers see no personal notices, and are asked to sign in for "U".
 * If the phone's id isn't known yet, opens all notices two seconds later.
 */
export function openNoticeList(category?: string | null): void {
  closeKeyboard();
  if (!deviceId()) {
    const navigation = navigationScope();
    setTimeout(() => navigation.isOver() || openNoticeList(), DEVICE_ID_RETRY);
    return;
  }
  if (category === "U" && !user().id) {
    return openSignInDialog({ rememberFunction: { name: "alertSticky.goToUserNewsAfterLogin", varible: [] } });
  }
  stopEditing();
  const visit = startVisit(LIST_PAGE);
  const load = () => loadList(visit, category);
  load();
  changePage(LIST_PAGE);
}

/** Loads the list again, with personal notices, if the customer has signed in since it was loaded. */
function reloadAfterSignIn(): void {
  const noticeList = currentList();
  if (noticeList && noticeList.userId !== user().id) noticeList.reload();
}
onPageEvent("show", reloadAfterSignIn, LIST_PAGE);

/** Asks the bank how many notices are unread and updates the app's badges. A failure shows no message, unless the session has ended. */
export function updateUnreadCounts(): void {
  fetchLastUserName((user) => {
    const counts = startCountUpdate();
    askQuietly("getNotificationSticky", { user }, (answer) => {
      if (answer) counts.answered(completeCounts(answer));
    });
  });
}

function loadList(visit: Visit, category?: string | null): void {
  const validCategory = CATEGORIES.find((known) => known === category);
  const noticeList: NoticeList = {
    category: validCategory,
    userId: user().id,
    notices: [],
    isEditing: false,
    open: openNotice,
    remove: confirmDeletion,
    reload: () => loadList(visit, category),
  };
  startLoadingList(noticeList);
  hide(findIn(LIST_PAGE, ".popup-user-unread"));
  fetchLastUserName((rememberedUser) => {
    if (visit.isOver()) return;
    const counts = startCountUpdate();
    visit.load(
      "getNotificationSticky",
      { id: null, nsType: validCategory ?? null, rowNumber: MAX_NOTICES, userId: user().id, user: rememberedUser },
      {
        topic: "list",
        done(answer) {
          counts.answered(completeCounts(answer));
          showSignInHint(answer);
          noticeList.notices = toArray(answer.notificationStickies);
          drawList();
        },
        failed: showReloadButton,
      },
    );
  });
}

function confirmDeletion(notice: Notice): void {
  confirm(getText("alert.delete_confirm"), { title: getText("common.confirm"), handler: () => deleteNotice(notice) });
}

/** Tells a signed-out customer how many personal notices they can read after signing in. Hides the hint if there are none. */
function showSignInHint({ nsUnvew }: Answer<"getNotificationSticky">): void {
  const personalCount = Number(toArray(nsUnvew).find(({ dataType }) => dataType === "U")?.dataValue || 0);
  const hint = findIn(LIST_PAGE, ".popup-user-unread");
  if (isSignedIn() || !personalCount) return hide(hint);
  const text = say(
    "Có {0} thông báo cá nhân, Quý khách cần đăng nhập để xem",
    "You have {0} personal notifications. Please sign in to read them",
  );
  for (const el of find("alertPage_notiUserUnread")) el.textContent = format(text, personalCount);
  show(hint);
  bindClick(findIn(hint, ".close-btn"), () => hide(hint));
}

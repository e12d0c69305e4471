import type { Answer } from "../../backend/functions.ts";
import { askQuietly } from "../../backend/query.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { format, toArrayObject } from "../../core/values.ts";
import { deviceId } from "../../native/device.ts";
import { closeKeyBoard } from "../../native/keyboard.ts";
import { getRememberUser } from "../../native/storedData.ts";
import { onPage } from "../../platform/frame.ts";
import { find, findIn, hide, show } from "../../screen/elements.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { openSignInDialog } from "../../session/prompt.ts";
import { isSignedIn, user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { beginCountRequest, completeCounts } from "../counts.ts";
import { openNotice } from "../detail/detail.ts";
import type { Category, Notice } from "../functions.ts";
import { deleteNotice } from "../status.ts";
import { stopEditing } from "./edit.ts";
import { drawList, LIST_PAGE, type Listing, shownListing, showReloadButton, startListing } from "./listPage.ts";

/** In ms, until the next try to open the list when native hasn't told the phone's id yet. */
const DEVICE_ID_RETRY = 2000;
const MAX_NOTICES = 50;
const CATEGORIES: Category[] = ["U", "S", "N"];

/** Opens the list of notices, of one category or of all. Signed-out customers see those for everybody, and must sign in for "U". */
export function openNoticeList(category?: string | null): void {
  closeKeyBoard();
  if (!deviceId()) {
    const navigation = navigationScope();
    setTimeout(() => navigation.isOver() || openNoticeList(), DEVICE_ID_RETRY);
    return;
  }
  if (category === "U" && !user().id) {
    return openSignInDialog({ rememberFunction: { name: "alertSticky.goToUserNewsAfterLogin", varible: [] } });
  }
  stopEditing();
  hide(findIn(LIST_PAGE, ".popup-user-unread"));
  const visit = startVisit(LIST_PAGE);
  const load = () => loadList(visit, category);
  load();
  changePage(LIST_PAGE);
}

/** Loads the list again, with personal notices, when the customer comes back to it and has signed in meanwhile. */
function reloadAfterSignIn(): void {
  const listing = shownListing();
  if (listing && listing.userId !== user().id) listing.reload();
}
onPage("show", reloadAfterSignIn, LIST_PAGE);

/** Asks the bank for the number of unread notices and shows it. The customer isn't told of a failure, unless their session has ended. */
export function updateUnreadCounts(): void {
  getRememberUser((user) => {
    const counts = beginCountRequest();
    askQuietly("getNotificationSticky", { user }, (answer) => {
      if (answer) counts.answered(completeCounts(answer));
    });
  });
}

function loadList(visit: Visit, category?: string | null): void {
  const validCategory = CATEGORIES.find((one) => one === category);
  const listing: Listing = {
    category: validCategory,
    userId: user().id,
    notices: [],
    isEditing: false,
    open: openNotice,
    remove: confirmDeletion,
    reload: () => loadList(visit, category),
  };
  startListing(listing);
  getRememberUser((rememberedUser) => {
    if (visit.isOver()) return;
    const counts = beginCountRequest();
    visit.load(
      "getNotificationSticky",
      { id: null, nsType: validCategory ?? null, rowNumber: MAX_NOTICES, userId: user().id, user: rememberedUser },
      {
        about: "list",
        done(answer) {
          counts.answered(completeCounts(answer));
          showSignInHint(answer);
          listing.notices = toArrayObject(answer.notificationStickies);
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

/** Shows a signed-out customer how many personal notices they can read once they sign in. Hides the hint if there are none. */
function showSignInHint({ nsUnvew }: Answer<"getNotificationSticky">): void {
  const waiting = Number(toArrayObject(nsUnvew).find(({ dataType }) => dataType === "U")?.dataValue || 0);
  const hint = findIn(LIST_PAGE, ".popup-user-unread");
  if (isSignedIn() || !waiting) return hide(hint);
  const text = say(
    "Có {0} thông báo cá nhân, Quý khách cần đăng nhập để xem",
    "You have {0} personal notifications. Please sign in to read them",
  );
  for (const place of find("alertPage_notiUserUnread")) place.textContent = format(text, waiting);
  show(hint);
  bindClick(findIn(hint, ".close-btn"), () => hide(hint));
}

import type { Answer } from "../../backend/functions.ts";
import { askQuietly } from "../../backend/query.ts";
import { startVisit, type Visit } from "../../backend/visit.ts";
import { format, toArrayObject } from "../../core/values.ts";
import { deviceId } from "../../native/device.ts";
import { getRememberUser } from "../../native/kept.ts";
import { closeKeyBoard } from "../../native/keyboard.ts";
import { onPage } from "../../platform/frame.ts";
import { find, findIn, hide, show } from "../../screen/elements.ts";
import { confirm } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { navigationScope } from "../../screen/place/navigation.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { openSignInDialog } from "../../session/prompt.ts";
import { isSignedIn, user } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { askCounts, ofAll } from "../counts.ts";
import { viewDetail } from "../detail/detail.ts";
import type { Category, Notice } from "../functions.ts";
import { deleteOne } from "../status.ts";
import { stopEditing } from "./edit.ts";
import { drawList, expectList, LIST_PAGE, type Listing, offerToReload, shownListing } from "./listPage.ts";

const WITHOUT_DEVICE = 2000;
const ROWS = 50;
const CATEGORIES: Category[] = ["U", "S", "N"];

/** Opens the notices of a category, or all. Signed-out customers see those that are for everybody. */
export function listAlerts(category?: string | null): void {
  closeKeyBoard();
  if (!deviceId()) {
    const navigation = navigationScope();
    setTimeout(() => navigation.isOver() || listAlerts(), WITHOUT_DEVICE);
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

/** Whoever has signed in since the list was loaded comes back to one that has their own notices, too. */
function completeList(): void {
  const listing = shownListing();
  if (listing && listing.userId !== user().id) listing.reload();
}
onPage("show", completeList, LIST_PAGE);

/** Asks how many are unread, after something has happened that may have changed it. It gets in the way of nothing. */
export function countAlertNews(): void {
  getRememberUser((user) => {
    const counts = askCounts();
    askQuietly("getNotificationSticky", { user }, (answer) => {
      if (answer) counts.answered(ofAll(answer));
    });
  });
}

function loadList(visit: Visit, category?: string | null): void {
  const known = CATEGORIES.find((one) => one === category);
  const listing: Listing = {
    category: known,
    userId: user().id,
    notices: [],
    isEditing: false,
    open: viewDetail,
    remove: askToDelete,
    reload: () => loadList(visit, category),
  };
  expectList(listing);
  getRememberUser((rememberedUser) => {
    if (visit.isOver()) return;
    const counts = askCounts();
    visit.load(
      "getNotificationSticky",
      { id: null, nsType: known ?? null, rowNumber: ROWS, userId: user().id, user: rememberedUser },
      {
        about: "list",
        done(answer) {
          counts.answered(ofAll(answer));
          inviteToSignIn(answer);
          listing.notices = toArrayObject(answer.notificationStickies);
          drawList();
        },
        failed: offerToReload,
      },
    );
  });
}

function askToDelete(notice: Notice): void {
  confirm(getText("alert.delete_confirm"), { title: getText("common.confirm"), handler: () => deleteOne(notice) });
}

/** Tells a signed-out customer how many personal notices wait for them. */
function inviteToSignIn({ nsUnvew }: Answer<"getNotificationSticky">): void {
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

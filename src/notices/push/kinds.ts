import { setCallAfterSignIn } from "../../core/callAfterSignIn.ts";
import { UITYPE } from "../../core/constants.ts";
import { callNative } from "../../platform/host.ts";
import { formatAmount, formatWithCurrency } from "../../platform/widgets/money.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openHomeTab } from "../../screen/pages/home.ts";
import { openSignInScreen } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openNoticeById } from "../list/byId.ts";
import { openPublishedScreen, openWalletTopUp } from "../otherScreens.ts";
import { reminderStep } from "../reminder.ts";
import { markReadById } from "../status.ts";
import { showGift, showNativeGift } from "./gifts.ts";
import { type Push, type PushButton, showPush, showPushWithOneButton } from "./message.ts";
import { showNewVersionPush } from "./update.ts";

/** The functions that show a push, by its `source`. Pushes with the source "ML" or "B" aren't shown. */
export const PUSH_KINDS: Record<string, (push: Push) => void> = {
  T: showTransactionPush,
  S(push) {
    if (checkNoticeId(push))
      showPush(
        push,
        detailsButton(() => openNotice(push)),
      );
  },
  // Promotions have no screen yet
  P(push) {
    if (push.field("itemId")) showPush(push);
    else showSystemError("Không tìm thấy mã tin khuyến mại", "The promotion has no code");
  },
  CS: (push) => showPush(push, { label: say("Mở tiết kiệm ngay", "Open a deposit now"), go: openNewDeposit }),
  CS_RC: (push) => showPush(push, { label: say("Nạp tiền ngay", "Top up now"), go: openWalletTopUp }),
  U: showNewVersionPush,
  I(push) {
    const go = () => openSignedIn("ShareObj.addUserInviteSharing", push.field("inviteCode"), "NOTI");
    showPush(push, { label: getText("common.agree"), go });
  },
  RD: showBillReminder,
  SO: showAutomaticPaymentPush,
  LX: showNativeGift,
  THANK4GIFT: showNativeGift,
  GIFT2: showNativeGift,
  GIFT: (push) => showGift(push, () => openSignedIn("NotiGift.getDetailGift", push.field("transId"), push.field("productCode"))),
  C: (push) => showPush(push, { label: say("Xem danh bạ", "See contacts"), go: () => void openHomeTab(CONTACTS_TAB) }),
  ML: () => {},
  B: () => {},
};

/** The number of the contacts' tab on native's home screen. */
const CONTACTS_TAB = 3;

const detailsButton = (go: () => void): PushButton => ({ label: getText("alert.btn_detail"), go });

/** Opens a screen by its function's published name. A signed-out customer gets native's sign-in screen first. */
function openSignedIn(name: string, ...args: unknown[]): void {
  if (isSignedIn()) return openPublishedScreen(name, args);
  setCallAfterSignIn({ name, varible: args });
  openSignInScreen();
}

/** Returns the button that opens the request for money that a push is about. */
export const moneyRequestButton = (push: Push): PushButton => detailsButton(() => openTransaction(push));

const openNewDeposit = () =>
  openPublishedScreen("RouteHelper.redirect", [{ uiType: UITYPE.SAVING_REGULAR, categoryCode: "D_SAVINGS_REGULAR" }]);

function openTransaction(push: Push): void {
  openSignedIn("TransDetailHistory.getTransactionById", push.field("transId"), push.field("productCode"));
}

function openNotice(push: Push): void {
  openNoticeById(push.field("itemId"), push.field("userId"), push.field("nsType"));
}

function showTransactionPush(push: Push): void {
  const gift = push.field("giftId");
  if (gift === "5" || (gift === "2" && push.field("transferType") === "GIFT")) {
    return showGift(push, () =>
      openSignedIn("alertSticky.getNotificationStickyById", push.field("itemId"), push.field("userId")),
    );
  }
  if (!isSignedIn()) {
    // Without a sign-in the customer may read the notice, but not the transaction
    if (checkNoticeId(push))
      showPush(
        push,
        detailsButton(() => openNotice(push)),
      );
  } else if (push.field("transId"))
    showPush(
      push,
      detailsButton(() => openTransactionByCategory(push)),
    );
  else showSystemError("Thông báo không có mã giao dịch", "The notification names no transaction");
}

function openTransactionByCategory(push: Push): void {
  const category = push.field("productCategoryCode");
  if (category === "TRANSFER_TAXI") return openNotice(push);
  if (category === "PAYMENT_QR" && push.field("display_type") === "BCCARD") {
    const receipt = {
      dateTime: push.field("trans_time"),
      amount: formatWithCurrency(push.field("amount")),
      amountPayment: `${formatAmount(push.field("amount_krw"))} KRW`,
      merchantName: push.field("merchant_name"),
    };
    return callNative("AppPlugin", "openBCCardSuccess", [receipt]);
  }
  openTransaction(push);
  const id = push.field("itemId");
  if (id) markReadById(id, "U");
}

function showBillReminder(push: Push): void {
  const pay = () => openSignedIn("RemindPayment.goToPaymentFeature", push.field("productCode"), push.field("inputValue"));
  if (reminderStep(push.content) === "act") showPush(push, { label: getText("common.pay"), go: pay });
  else showPushWithTopUp(push);
}

function showAutomaticPaymentPush(push: Push): void {
  const open = () => openSignedIn("alertSticky.getNotificationStickyById", push.field("itemId"), push.field("userId"));
  if (reminderStep(push.content) === "act") showPushWithOneButton(push, detailsButton(open));
  else showPushWithTopUp(push);
}

/** Shows a reminder of a payment. If the wallet doesn't cover it, a button opens the screen for topping up. */
function showPushWithTopUp(push: Push): void {
  const needsTopUp = reminderStep(push.content) === "deposit";
  showPush(push, needsTopUp ? { label: say("Nạp tiền", "Top up"), go: openWalletTopUp } : undefined);
}

/** True when a push names a notice. If not, tells the customer so. */
function checkNoticeId(push: Push): boolean {
  if (push.field("itemId")) return true;
  showSystemError("Không tìm thấy mã thông báo", "The notification has no code");
  return false;
}

const showSystemError = (vi: string, en: string) => popUp(say(`Lỗi hệ thống. ${vi}`, `System error. ${en}`));

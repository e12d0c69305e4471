import { UITYPE } from "../../core/constants.ts";
import { remember } from "../../core/remembered.ts";
import { callNative } from "../../platform/host.ts";
import { formatAmount, money } from "../../platform/widgets/money.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openMainPageNative } from "../../screen/pages/home.ts";
import { openSignInScreen } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { openNoticeById } from "../list/byId.ts";
import { openScreen, openWalletDeposit } from "../otherScreens.ts";
import { reminderStep } from "../reminder.ts";
import { markReadById } from "../status.ts";
import { showGiftCard, showNativeGiftCard } from "./gifts.ts";
import { type Push, type PushButton, showPush, showPushWithOneButton } from "./message.ts";
import { showNewVersionPush } from "./update.ts";

/** The functions that show a push, by its `source`: "ML" and "B" aren't shown. A push with any other source has nothing to open. */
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
    if (push.about("itemId")) showPush(push);
    else showSystemError("Không tìm thấy mã tin khuyến mại", "The promotion has no code");
  },
  CS: (push) => showPush(push, { label: say("Mở tiết kiệm ngay", "Open a deposit now"), go: openNewDeposit }),
  CS_RC: (push) => showPush(push, { label: say("Nạp tiền ngay", "Top up now"), go: openWalletDeposit }),
  U: showNewVersionPush,
  I(push) {
    const go = () => openSignedIn("ShareObj.addUserInviteSharing", push.about("inviteCode"), "NOTI");
    showPush(push, { label: getText("common.agree"), go });
  },
  RD: showBillReminder,
  SO: showStandingOrderPush,
  LX: showNativeGiftCard,
  THANK4GIFT: showNativeGiftCard,
  GIFT2: showNativeGiftCard,
  GIFT: (push) =>
    showGiftCard(push, () => openSignedIn("NotiGift.getDetailGift", push.about("transId"), push.about("productCode"))),
  C: (push) => showPush(push, { label: say("Xem danh bạ", "See contacts"), go: () => void openMainPageNative(CONTACTS_TAB) }),
  ML: () => {},
  B: () => {},
};

/** The number of the contacts' tab on native's home screen. */
const CONTACTS_TAB = 3;

const detailsButton = (go: () => void): PushButton => ({ label: getText("alert.btn_detail"), go });

/** Opens a screen that needs a signed-in customer. Anyone else gets native's sign-in screen first, without being asked again. */
function openSignedIn(name: string, ...args: unknown[]): void {
  if (isSignedIn()) return openScreen(name, args);
  remember({ name, varible: args });
  openSignInScreen();
}

/** Makes the button that opens the request for money of a push. */
export const moneyRequestButton = (push: Push): PushButton => detailsButton(() => openTransaction(push));

const openNewDeposit = () =>
  openScreen("RouteHelper.redirect", [{ uiType: UITYPE.SAVING_REGULAR, categoryCode: "D_SAVINGS_REGULAR" }]);

function openTransaction(push: Push): void {
  openSignedIn("TransDetailHistory.getTransactionById", push.about("transId"), push.about("productCode"));
}

function openNotice(push: Push): void {
  openNoticeById(push.about("itemId"), push.about("userId"), push.about("nsType"));
}

function showTransactionPush(push: Push): void {
  const gift = push.about("giftId");
  if (gift === "5" || (gift === "2" && push.about("transferType") === "GIFT")) {
    return showGiftCard(push, () =>
      openSignedIn("alertSticky.getNotificationStickyById", push.about("itemId"), push.about("userId")),
    );
  }
  if (!isSignedIn()) {
    // Without a sign-in the customer may read the notice, but not the transaction
    if (checkNoticeId(push))
      showPush(
        push,
        detailsButton(() => openNotice(push)),
      );
  } else if (push.about("transId"))
    showPush(
      push,
      detailsButton(() => openTransactionByCategory(push)),
    );
  else showSystemError("Thông báo không có mã giao dịch", "The notification names no transaction");
}

function openTransactionByCategory(push: Push): void {
  const category = push.about("productCategoryCode");
  if (category === "TRANSFER_TAXI") return openNotice(push);
  if (category === "PAYMENT_QR" && push.about("display_type") === "BCCARD") {
    const receipt = {
      dateTime: push.about("trans_time"),
      amount: money(push.about("amount")),
      amountPayment: `${formatAmount(push.about("amount_krw"))} KRW`,
      merchantName: push.about("merchant_name"),
    };
    return callNative("AppPlugin", "openBCCardSuccess", [receipt]);
  }
  openTransaction(push);
  const id = push.about("itemId");
  if (id) markReadById(id, "U");
}

function showBillReminder(push: Push): void {
  const pay = () => openSignedIn("RemindPayment.goToPaymentFeature", push.about("productCode"), push.about("inputValue"));
  if (reminderStep(push.content) === "act") showPush(push, { label: getText("common.pay"), go: pay });
  else showPushWithTopUp(push);
}

function showStandingOrderPush(push: Push): void {
  const open = () => openSignedIn("alertSticky.getNotificationStickyById", push.about("itemId"), push.about("userId"));
  if (reminderStep(push.content) === "act") showPushWithOneButton(push, detailsButton(open));
  else showPushWithTopUp(push);
}

/** Shows a reminder that leads to no payment now. If the wallet doesn't cover the payment, a button offers to top it up. */
function showPushWithTopUp(push: Push): void {
  const isShort = reminderStep(push.content) === "deposit";
  showPush(push, isShort ? { label: say("Nạp tiền", "Top up"), go: openWalletDeposit } : undefined);
}

/** True when a push names a notice. If not, the customer is told. */
function checkNoticeId(push: Push): boolean {
  if (push.about("itemId")) return true;
  showSystemError("Không tìm thấy mã thông báo", "The notification has no code");
  return false;
}

const showSystemError = (vi: string, en: string) => popUp(say(`Lỗi hệ thống. ${vi}`, `System error. ${en}`));

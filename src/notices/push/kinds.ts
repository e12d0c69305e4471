import { UITYPE } from "../../core/constants.ts";
import { remember } from "../../core/remembered.ts";
import { callNative } from "../../platform/host.ts";
import { money, plainMoney } from "../../platform/widgets/money.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { openMainPageNative } from "../../screen/pages/home.ts";
import { openSignInScreen } from "../../session/prompt.ts";
import { isSignedIn } from "../../session/user.ts";
import { getText, say } from "../../texts/texts.ts";
import { getNotificationStickyById } from "../list/byId.ts";
import { openScreen, openWalletDeposit } from "../otherScreens.ts";
import { nextStep } from "../reminder.ts";
import { updateAlertViewStatus } from "../status.ts";
import { showGiftCard, showNativeGift } from "./gifts.ts";
import { type Offer, type Push, showPush, showPushLeadingOn } from "./message.ts";
import { offerNewVersion } from "./update.ts";

/** What a push does, by its kind. Any other is a notice with nothing to open. */
export const KINDS: Record<string, (push: Push) => void> = {
  T: tellOfTransaction,
  S(push) {
    if (hasNotice(push))
      showPush(
        push,
        details(() => openNotice(push)),
      );
  },
  // Promotions have no screen yet
  P(push) {
    if (push.about("itemId")) showPush(push);
    else sayFault("Không tìm thấy mã tin khuyến mại", "The promotion has no code");
  },
  CS: (push) => showPush(push, { label: say("Mở tiết kiệm ngay", "Open a deposit now"), go: offerDeposit }),
  CS_RC: (push) => showPush(push, { label: say("Nạp tiền ngay", "Top up now"), go: openWalletDeposit }),
  U: offerNewVersion,
  I(push) {
    const go = () => callSignedIn("ShareObj.addUserInviteSharing", push.about("inviteCode"), "NOTI");
    showPush(push, { label: getText("common.agree"), go });
  },
  RD: remind,
  SO: tellOfStandingOrder,
  LX: showNativeGift,
  THANK4GIFT: showNativeGift,
  GIFT2: showNativeGift,
  GIFT: (push) =>
    showGiftCard(push, () => callSignedIn("NotiGift.getDetailGift", push.about("transId"), push.about("productCode"))),
  C: (push) => showPush(push, { label: say("Xem danh bạ", "See contacts"), go: () => void openMainPageNative(CONTACTS) }),
  ML: () => {},
  B: () => {},
};

/** The tab of native's home screen. */
const CONTACTS = 3;

const details = (go: () => void): Offer => ({ label: getText("alert.btn_detail"), go });

/** For what takes a signed-in customer: they have asked for it already, so the sign-in opens without a further question. */
function callSignedIn(name: string, ...args: unknown[]): void {
  if (isSignedIn()) return openScreen(name, args);
  remember({ name, varible: args });
  openSignInScreen();
}

export const moneyRequest = (push: Push): Offer => details(() => openTransaction(push));

const offerDeposit = () =>
  openScreen("RouteHelper.redirect", [{ uiType: UITYPE.SAVING_REGULAR, categoryCode: "D_SAVINGS_REGULAR" }]);

function openTransaction(push: Push): void {
  callSignedIn("TransDetailHistory.getTransactionById", push.about("transId"), push.about("productCode"));
}

function openNotice(push: Push): void {
  getNotificationStickyById(push.about("itemId"), push.about("userId"), push.about("nsType"));
}

function tellOfTransaction(push: Push): void {
  const gift = push.about("giftId");
  if (gift === "5" || (gift === "2" && push.about("transferType") === "GIFT")) {
    return showGiftCard(push, () =>
      callSignedIn("alertSticky.getNotificationStickyById", push.about("itemId"), push.about("userId")),
    );
  }
  if (!isSignedIn()) {
    // Only the notice may be read without a sign-in
    if (hasNotice(push))
      showPush(
        push,
        details(() => openNotice(push)),
      );
  } else if (push.about("transId"))
    showPush(
      push,
      details(() => openByCategory(push)),
    );
  else sayFault("Thông báo không có mã giao dịch", "The notification names no transaction");
}

function openByCategory(push: Push): void {
  const category = push.about("productCategoryCode");
  if (category === "TRANSFER_TAXI") return openNotice(push);
  if (category === "PAYMENT_QR" && push.about("display_type") === "BCCARD") {
    const receipt = {
      dateTime: push.about("trans_time"),
      amount: money(push.about("amount")),
      amountPayment: `${plainMoney(push.about("amount_krw"))} KRW`,
      merchantName: push.about("merchant_name"),
    };
    return callNative("AppPlugin", "openBCCardSuccess", [receipt]);
  }
  openTransaction(push);
  const id = push.about("itemId");
  if (id) updateAlertViewStatus(id, "U");
}

function remind(push: Push): void {
  const pay = () => callSignedIn("RemindPayment.goToPaymentFeature", push.about("productCode"), push.about("inputValue"));
  if (nextStep(push.content) === "act") showPush(push, { label: getText("common.pay"), go: pay });
  else showUnpaid(push);
}

function tellOfStandingOrder(push: Push): void {
  const open = () => callSignedIn("alertSticky.getNotificationStickyById", push.about("itemId"), push.about("userId"));
  if (nextStep(push.content) === "act") showPushLeadingOn(push, details(open));
  else showUnpaid(push);
}

/** A bill that isn't due yet, or that the wallet doesn't cover. */
function showUnpaid(push: Push): void {
  const isShort = nextStep(push.content) === "deposit";
  showPush(push, isShort ? { label: say("Nạp tiền", "Top up"), go: openWalletDeposit } : undefined);
}

function hasNotice(push: Push): boolean {
  if (push.about("itemId")) return true;
  sayFault("Không tìm thấy mã thông báo", "The notification has no code");
  return false;
}

const sayFault = (vi: string, en: string) => popUp(say(`Lỗi hệ thống. ${vi}`, `System error. ${en}`));

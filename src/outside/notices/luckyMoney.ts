import type { PastTransaction } from "../../notices/detail/functions.ts";
import type { Notice } from "../../notices/functions.ts";
import { lastGiftTransId, openThanksPage, sendThanks } from "../../notices/gift.ts";
import { showNotAvailable } from "../../notices/otherScreens.ts";
import { formatWithCurrency } from "../../platform/widgets/money.ts";
import { findIn, showIf, showPicture } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";

// Lucky money that the customer has received. It comes in an envelope that they tap to open

const VIEW = "view/outside/lucky-money";

/** The notice about a gift, with the number of times that the customer has thanked for the gift. */
type GiftNotice = Partial<Notice> & { thanked?: number | string };

let opened = { transId: "", sender: "" };

/** Opens the page with a gift's closed envelope. */
export const gotoDetailLXPage = (gift: PastTransaction, notice?: GiftNotice): void =>
  loadView(VIEW, () => openEnvelope(gift, notice));

function openEnvelope(gift: PastTransaction, notice?: GiftNotice): void {
  writeValue("#alertLiXiPage_sender", `${gift.fromCustomerName ?? ""} - ${gift.userDo ?? ""}`);
  // A gift without a picture has the usual envelope
  showPicture("#alertLiXiPage .envelope img", gift.transInfo || "images/lixi.svg");
  const open = gift.transInfo || gift.fromMessage ? detailLiXi2 : detailLX1;
  bindClick(findIn("alertLiXiPage", ".fn-gotoDetailPage"), () => open(gift, notice));
  changePage("alertLiXiPage");
}

/** Opens the details of a gift that has neither picture nor wish. */
export const detailLX1 = (gift: PastTransaction, notice?: GiftNotice): void =>
  loadView(VIEW, () => openGiftDetail("alertLXDetailPage1", gift, notice));

/** Opens the details of a gift with its picture or, if it has none, the sender's wish. */
export const detailLiXi2 = (gift: PastTransaction, notice?: GiftNotice): void =>
  loadView(VIEW, () => openGiftWithPicture(gift, notice));

function openGiftWithPicture(gift: PastTransaction, notice?: GiftNotice): void {
  showPicture("#alertLXDetailPage2_imgContent", gift.transInfo);
  showIf(findIn("alertLXDetailPage2", ".__message"), !gift.transInfo && gift.fromMessage);
  writeValue("#alertLXDetailPage2_mess", gift.fromMessage);
  openGiftDetail("alertLXDetailPage2", gift, notice);
}

/** Sends the customer's thanks for the gift that was opened last. */
export const tksLixi = (): void => sendThanks(opened.sender, { giftId: "1", transId: opened.transId });

/** Opens the page that says who has thanked the customer for a gift. */
export function gotoTksPage(sender: string, phone: string): void {
  setTimeout(openThanksPage, 200, sender, phone);
}

/** Tells the customer that lucky money can't be sent back yet. */
export const gotoLiXiPage = (): void => showNotAvailable();

function openGiftDetail(page: string, gift: PastTransaction, { transId, thanked }: GiftNotice = {}): void {
  const { fromCustomerName: sender = "" } = gift;
  opened = { transId: transId || lastGiftTransId(), sender };
  writeValue(`#${page}_senderPhone`, gift.userDo);
  writeValue(`#${page}_senderName`, sender);
  writeValue(`#${page}_amount`, formatWithCurrency(gift.amountTransfer));
  showIf(findIn(page, ".tks"), !(Number(thanked) > 0));
  changePage(page);
}

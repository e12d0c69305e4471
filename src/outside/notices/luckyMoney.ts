import type { PastTransaction } from "../../notices/detail/functions.ts";
import type { Notice } from "../../notices/functions.ts";
import { lastGift, sendThanks, showThanks } from "../../notices/gift.ts";
import { sayNotYet } from "../../notices/otherScreens.ts";
import { money } from "../../platform/widgets/money.ts";
import { findIn, showIf, showPicture } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { bindClick } from "../../screen/taps/taps.ts";

// Lucky money in an envelope to tap

const VIEW = "view/outside/lucky-money";

/** The notice that told of it, and how often the customer has given their thanks. */
type Told = Partial<Notice> & { thanked?: number | string };

let opened = { transId: "", sender: "" };

export const gotoDetailLXPage = (gift: PastTransaction, told?: Told): void => loadPage(VIEW, () => showEnvelope(gift, told));

function showEnvelope(gift: PastTransaction, told?: Told): void {
  setValueElement("#alertLiXiPage_sender", `${gift.fromCustomerName ?? ""} - ${gift.userDo ?? ""}`);
  // Without a picture of its own it comes in the usual envelope
  showPicture("#alertLiXiPage .envelope img", gift.transInfo || "images/lixi.svg");
  const open = gift.transInfo || gift.fromMessage ? detailLiXi2 : detailLX1;
  bindClick(findIn("alertLiXiPage", ".fn-gotoDetailPage"), () => open(gift, told));
  changePage("alertLiXiPage");
}

export const detailLX1 = (gift: PastTransaction, told?: Told): void =>
  loadPage(VIEW, () => show("alertLXDetailPage1", gift, told));

/** With the card's picture or, without one, the sender's wish. */
export const detailLiXi2 = (gift: PastTransaction, told?: Told): void => loadPage(VIEW, () => showCard(gift, told));

function showCard(gift: PastTransaction, told?: Told): void {
  showPicture("#alertLXDetailPage2_imgContent", gift.transInfo);
  showIf(findIn("alertLXDetailPage2", ".__message"), !gift.transInfo && gift.fromMessage);
  setValueElement("#alertLXDetailPage2_mess", gift.fromMessage);
  show("alertLXDetailPage2", gift, told);
}

export const tksLixi = (): void => sendThanks(opened.sender, { giftId: "1", transId: opened.transId });

export function gotoTksPage(sender: string, phone: string): void {
  setTimeout(showThanks, 200, sender, phone);
}

/** To send lucky money back: there is no screen for it. */
export const gotoLiXiPage = (): void => sayNotYet();

function show(page: string, gift: PastTransaction, { transId, thanked }: Told = {}): void {
  const { fromCustomerName: sender = "" } = gift;
  opened = { transId: transId || lastGift(), sender };
  setValueElement(`#${page}_senderPhone`, gift.userDo);
  setValueElement(`#${page}_senderName`, sender);
  setValueElement(`#${page}_amount`, money(gift.amountTransfer));
  showIf(findIn(page, ".tks"), !(Number(thanked) > 0));
  changePage(page);
}

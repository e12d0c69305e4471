import type { BankRequest } from "../backend/functions.ts";
import { runOrder } from "../backend/order.ts";
import { safe, setHtml } from "../core/markup.ts";
import { format, toArrayObject } from "../core/values.ts";
import { money } from "../platform/widgets/money.ts";
import { find, showPicture } from "../screen/elements.ts";
import { setValueElement } from "../screen/fields/fields.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { homeFromHere } from "../screen/pages/home.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { signedIn } from "../session/prompt.ts";
import { say } from "../texts/texts.ts";
import type { PastTransaction } from "./detail/functions.ts";
import { fetchPastTransaction } from "./detail/transaction.ts";
import type { Notice } from "./functions.ts";

const PAGE = "alertGiftPage";
const THANKS_TYPE = "13";

let openedTransId = "";
/** Returns the transaction number of the gift that was opened last, or "". */
export const lastGiftTransId = (): string => openedTransId;

/**
 * Opens a gift that the customer has received. For a notice of thanks, opens the thanks for a gift that they have sent. A signed-out
 * customer is asked to sign in first, and `notice` is lost then.
 */
export const getDetailGift = signedIn(openGiftOrThanks, 2);

function openGiftOrThanks(transId = "", productCode = "", notice?: Notice): void {
  openedTransId = transId;
  fetchPastTransaction({ transId, productCode }, (gift) => {
    if (String(notice?.type) === THANKS_TYPE) return showThanks(gift.toAccountFullname, gift.toUserName);
    loadPage("view/gift/gift", () => openGiftPage(gift, transId, productCode));
  });
}

/** Opens the page with another customer's thanks for a gift. */
export function showThanks(name = "", phone = ""): void {
  const from = say("Quý khách đã nhận được lời cảm ơn từ", "You have received thanks from");
  const thanks = say("Cảm ơn quà tặng của Moravo.", "Thank you for the gift from Moravo.");
  for (const place of find("thankLXPage_message")) {
    setHtml(place, safe`${from} <br> ${name} - ${phone} <br> ${thanks} <br>${say("Trân trọng!", "Kind regards!")}`);
  }
  changePage("thankLXPage");
}

/** Sends the customer's thanks to the sender of a gift. A notice tells them of the success and then leads home. */
export function sendThanks(sender: string, request: BankRequest<"giveThanks4Gift">): void {
  const goHome = homeFromHere();
  runOrder("giveThanks4Gift", request, {
    done() {
      const text = say("Bạn đã gửi lời cám ơn đến {0} thành công.", "Your thanks have been sent to {0}.");
      showPersistentNotice(format(text, sender), { handler: goHome });
    },
    whereToCheck: say("Quý khách không cần gửi lại lời cảm ơn.", "There is no need to send your thanks again."),
  });
}

function openGiftPage(gift: PastTransaction, transId: string, productCode: string): void {
  const { fromCustomerName = "", userDo, inputAmount, fromMessage } = gift;
  showPicture(`${PAGE}_img`, cardPicture(gift));
  setValueElement(`#${PAGE}_fromCustomerName`, fromCustomerName);
  setValueElement(`#${PAGE}_userDo`, userDo);
  setValueElement(`#${PAGE}_inputAmount`, money(inputAmount));
  setValueElement(`#${PAGE}_fromMessage`, fromMessage);
  for (const wish of find(`${PAGE}_fromMessage`)) {
    const row = wish.closest(".wish");
    if (row instanceof HTMLElement) row.hidden = !fromMessage;
  }
  bindClick(`#${PAGE}_thankyou`, () => sendThanks(fromCustomerName, { giftId: "", transId, header: { productCode, transId } }));
  changePage(PAGE);
}

function cardPicture({ transAttributes, transInfo }: PastTransaction): string | undefined {
  const attributes = toArrayObject(transAttributes);
  return attributes.length > 0 ? attributes.find(({ attKey }) => attKey === "ICON")?.attValue : transInfo;
}

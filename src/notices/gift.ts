import type { BankRequest } from "../backend/functions.ts";
import { runOrder } from "../backend/order.ts";
import { safe, setHtml } from "../core/markup.ts";
import { format, toArray } from "../core/values.ts";
import { formatWithCurrency } from "../platform/widgets/money.ts";
import { find, showPicture } from "../screen/elements.ts";
import { writeValue } from "../screen/fields/fields.ts";
import { showPersistentNotice } from "../screen/layers/persistentNotice.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { makeHomeOpener } from "../screen/pages/home.ts";
import { loadView } from "../screen/pages/loader.ts";
import { bindClick } from "../screen/taps/taps.ts";
import { signedIn } from "../session/prompt.ts";
import { say } from "../texts/texts.ts";
import type { PastTransaction } from "./detail/functions.ts";
import { fetchPastTransaction } from "./detail/transaction.ts";
import type { Notice } from "./functions.ts";

const PAGE = "alertGiftPage";
const THANKS_TYPE = "13";

let openedTransId = "";
/** Returns the id of the transaction that brought the gift opened last, or "". */
export const lastGiftTransId = (): string => openedTransId;

/** Opens a received gift or, if `notice` is about thanks, the thanks. Signed-out customers sign in first. */
export const openGift = signedIn(openGiftOrThanks);

function openGiftOrThanks(transId = "", productCode = "", notice?: Notice): void {
  openedTransId = transId;
  fetchPastTransaction({ transId, productCode }, (gift) => {
    if (String(notice?.type) === THANKS_TYPE) return openThanksPage(gift.toAccountFullname, gift.toUserName);
    loadView("view/gift/gift", () => openGiftPage(gift, transId, productCode));
  });
}

/** Opens the page that tells the customer who thanks them for a gift: `name`, with the phone number `phone`. */
export function openThanksPage(name = "", phone = ""): void {
  const from = say("Quý khách đã nhận được lời cảm ơn từ", "You have received thanks from");
  const thanks = say("Cảm ơn quà tặng của Moravo.", "Thank you for the gift from Moravo.");
  for (const message of find("thankLXPage_message")) {
    setHtml(message, safe`${from} <br> ${name} - ${phone} <br> ${thanks} <br>${say("Trân trọng!", "Kind regards!")}`);
  }
  changePage("thankLXPage");
}

/**
 * Sends the customer's thanks for a gift. On success, shows a message that names `giftSender`. Closing it leads to the home screen. If no
 * answer comes, the message about that leads home too.
 */
export function sendThanks(giftSender: string, request: BankRequest<"giveThanks4Gift">): void {
  const goHome = makeHomeOpener();
  runOrder("giveThanks4Gift", request, {
    done() {
      const text = say("Bạn đã gửi lời cám ơn đến {0} thành công.", "Your thanks have been sent to {0}.");
      showPersistentNotice(format(text, giftSender), { handler: goHome });
    },
    whereToCheck: say("Quý khách không cần gửi lại lời cảm ơn.", "There is no need to send your thanks again."),
  });
}

function openGiftPage(gift: PastTransaction, transId: string, productCode: string): void {
  const { fromCustomerName = "", userDo, inputAmount, fromMessage } = gift;
  showPicture(`${PAGE}_img`, cardPicture(gift));
  writeValue(`#${PAGE}_fromCustomerName`, fromCustomerName);
  writeValue(`#${PAGE}_userDo`, userDo);
  writeValue(`#${PAGE}_inputAmount`, formatWithCurrency(inputAmount));
  writeValue(`#${PAGE}_fromMessage`, fromMessage);
  for (const wish of find(`${PAGE}_fromMessage`)) {
    const row = wish.closest(".wish");
    if (row instanceof HTMLElement) row.hidden = !fromMessage;
  }
  bindClick(`#${PAGE}_thankyou`, () => sendThanks(fromCustomerName, { giftId: "", transId, header: { productCode, transId } }));
  changePage(PAGE);
}

function cardPicture({ transAttributes, transInfo }: PastTransaction): string | undefined {
  const attributes = toArray(transAttributes);
  return attributes.length > 0 ? attributes.find(({ attKey }) => attKey === "ICON")?.attValue : transInfo;
}

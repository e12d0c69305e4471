import { isPicture } from "../../core/markup.ts";
import { isString, isTypeNumber } from "../../core/values.ts";
import { money } from "../../platform/widgets/money.ts";
import { find, findIn, hide, isShown, setBackground, show as showElement, showPicture } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { openLayer } from "../../screen/layers/layers.ts";
import { bindClick } from "../../screen/taps/taps.ts";

/** A gift as a push message tells of it. Other people wrote most of it. */
export interface GiftPushPayload {
  /** The sender's picture. */
  avatar?: unknown;
  senderName?: unknown;
  senderPhone?: unknown;
  icon?: unknown;
  amount?: unknown;
  message?: unknown;
  /** Of the button. */
  color?: unknown;
  /** The card's header: a picture's address or a colour. */
  bgHeader?: unknown;
  giftId?: unknown;
  transId?: unknown;
  productCode?: unknown;
}

/** The card that shows a gift which has just arrived. */
export const giftCard = { init, show, close };

export const isGiftShown = (): boolean => find(".bg-noti-gift").some(isShown);

const NO_AVATAR = "ic/ic_png/ic_avater.png";

function init(): void {
  showPicture("notiGift_avatar", NO_AVATAR);
  for (const card of find("notiGift_noti")) card.className = "noti-gift";
  hide(findIn("notiGift_noti", ".__message"));
  for (const id of ["nameSender", "phoneSender", "amount", "message"]) setValueElement(`#notiGift_${id}`, "");
}

function show(payload: GiftPushPayload, { handler }: { handler?: () => void } = {}): void {
  init();
  const avatar = read(payload.avatar);
  if (isPicture(avatar)) showPicture("notiGift_avatar", avatar);
  setValueElement("#notiGift_nameSender", read(payload.senderName));
  setValueElement("#notiGift_phoneSender", read(payload.senderPhone));
  showPicture("notiGift_icon", read(payload.icon));
  setValueElement("#notiGift_amount", money(read(payload.amount, "0")));
  for (const button of find("#notiGift_btn")) paint(button, read(payload.color));
  const look = read(payload.bgHeader);
  for (const header of findIn("notiGift_noti", ".__title")) {
    paint(header, look);
    // No colour has a dot
    setBackground(header, look.includes(".") ? look : "");
  }
  const message = read(payload.message);
  if (message) {
    showElement(findIn("notiGift_noti", ".__message"));
    setValueElement("#notiGift_message", message);
  }
  for (const card of find(".bg-noti-gift")) openLayer(card, { first: find("#notiGift_btn")[0] });
  bindClick("#notiGift_btn", () => {
    close();
    handler?.();
  });
  bindClick(".bg-noti-gift", close);
}

function close(): void {
  hide(".bg-noti-gift");
}

const read = (value: unknown, otherwise = ""): string =>
  isString(value) || isTypeNumber(value) ? String(value) || otherwise : otherwise;

/** Without a colour that is one, and that can be seen, the style sheet's stays. On a light one the words turn dark. */
function paint(el: HTMLElement, colour: string): void {
  const [, code] = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(colour) ?? [];
  el.style.backgroundColor = code ? `#${code}` : "";
  const [red = 0, green = 0, blue = 0] = el.style.backgroundColor.match(/\d+/g)?.map(Number) ?? [];
  el.style.color = red * 0.3 + green * 0.59 + blue * 0.11 > 125 ? "var(--ink)" : "";
}

import { isPictureAddress } from "../../core/markup.ts";
import { isString, isTypeNumber } from "../../core/values.ts";
import { formatWithCurrency } from "../../platform/widgets/money.ts";
import { find, findIn, hide, isShown, setBackgroundPicture, show as showElement, showPicture } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { openLayer } from "../../screen/layers/layers.ts";
import { bindClick } from "../../screen/taps/taps.ts";

/** A gift, as a push describes it. Another customer has written most of it. */
export interface GiftPushPayload {
  /** The address of the sender's picture. */
  avatar?: unknown;
  senderName?: unknown;
  senderPhone?: unknown;
  icon?: unknown;
  amount?: unknown;
  message?: unknown;
  /** The button's colour in hex digits, with or without "#". */
  color?: unknown;
  /** The background of the card's header: a picture's address or a colour. */
  bgHeader?: unknown;
  giftId?: unknown;
  transId?: unknown;
  productCode?: unknown;
}

/** The card over the page that shows a gift from a push. */
export const giftCard = { init, show, close };

/** True while the card with a gift is shown. */
export const isGiftShown = (): boolean => find(".bg-noti-gift").some(isShown);

const NO_AVATAR = "ic/ic_png/ic_avater.png";

/** Removes the earlier gift from the card. */
function init(): void {
  showPicture("notiGift_avatar", NO_AVATAR);
  for (const card of find("notiGift_noti")) card.className = "noti-gift";
  hide(findIn("notiGift_noti", ".__message"));
  for (const id of ["nameSender", "phoneSender", "amount", "message"]) writeValue(`#notiGift_${id}`, "");
}

/** Fills the card and shows it. `handler` runs when the customer taps its button, not when they close it. */
function show(payload: GiftPushPayload, { handler }: { handler?: () => void } = {}): void {
  init();
  const avatar = textOf(payload.avatar);
  if (isPictureAddress(avatar)) showPicture("notiGift_avatar", avatar);
  writeValue("#notiGift_nameSender", textOf(payload.senderName));
  writeValue("#notiGift_phoneSender", textOf(payload.senderPhone));
  showPicture("notiGift_icon", textOf(payload.icon));
  writeValue("#notiGift_amount", formatWithCurrency(textOf(payload.amount, "0")));
  for (const button of find("#notiGift_btn")) setColour(button, textOf(payload.color));
  const background = textOf(payload.bgHeader);
  for (const header of findIn("notiGift_noti", ".__title")) {
    setColour(header, background);
    // A colour has no dot, a picture's address has one
    setBackgroundPicture(header, background.includes(".") ? background : "");
  }
  const message = textOf(payload.message);
  if (message) {
    showElement(findIn("notiGift_noti", ".__message"));
    writeValue("#notiGift_message", message);
  }
  for (const card of find(".bg-noti-gift")) openLayer(card, { firstFocus: find("#notiGift_btn")[0] });
  bindClick("#notiGift_btn", () => {
    close();
    handler?.();
  });
  bindClick(".bg-noti-gift", close);
}

function close(): void {
  hide(".bg-noti-gift");
}

const textOf = (value: unknown, fallback = ""): string =>
  isString(value) || isTypeNumber(value) ? String(value) || fallback : fallback;

/** Sets an element's background colour, with dark text on a light one. If `colour` isn't in hex digits, the style sheet's colours stay. */
function setColour(el: HTMLElement, colour: string): void {
  const [, code] = /^#?([\da-f]{3}|[\da-f]{6})$/i.exec(colour) ?? [];
  el.style.backgroundColor = code ? `#${code}` : "";
  const [red = 0, green = 0, blue = 0] = el.style.backgroundColor.match(/\d+/g)?.map(Number) ?? [];
  el.style.color = red * 0.3 + green * 0.59 + blue * 0.11 > 125 ? "var(--ink)" : "";
}

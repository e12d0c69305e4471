import { fill, formatted, isPicture, join, safe, setHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { type Carousel, makeCarousel } from "../../platform/widgets/carousel.ts";
import { growingText } from "../../platform/widgets/growingText.ts";
import { find, showIf } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { askQuote } from "./confirm.ts";
import type { GiftType } from "./functions.ts";
import { type Gift, showGiftPage } from "./gift.ts";
import { showPreview } from "./preview.ts";
import { openWishes } from "./wishes.ts";

const PAGE = "giftChooseImagePage";
/** Characters of a wish, where the source sets no limit. */
const LONGEST_WISH = 300;

/** What the customer has decided on the page before. */
export interface Money {
  /** That each recipient gets. */
  amount: number;
  source: ChosenSource;
}

/** The card page as it stands. */
interface Card extends Money {
  gift: Gift;
  type: GiftType;
  carousel?: Carousel;
  /** The addresses of the type's cards, in the order of the carousel. */
  images: string[];
}

let current: Card | undefined;

/** Has the customer choose a card and write a wish. Either may be missing. */
export function openCard(gift: Gift, money: Money): void {
  const [type = {}] = gift.types;
  const card: Card = { ...money, gift, type, images: [] };
  current = card;
  showIf(`${PAGE}_chooseType`, gift.types.length > 1);
  const most = Number(money.source.record.msgMaxLength) || LONGEST_WISH;
  setValueElement(`#${PAGE}_title`, fill(formatted(getText("gift.importMessage")), most));
  for (const field of wishFields()) field.maxLength = most;
  showGiftPage(gift, PAGE);
  showType(card, type);
  bindClick(`#${PAGE}_preview`, () => showPreview(chosen(card)));
  bindClick(`#${PAGE}_send`, () => askQuote(gift, chosen(card)));
}

/** What is sent when the customer taps now: the card in the middle, and the wish as it is written. */
const chosen = ({ amount, source, type, images, carousel }: Card) => ({
  amount,
  source,
  typeName: type.name ?? "",
  image: carousel && images[carousel.index()],
  imageName: carousel && nameOf(type, carousel.index()),
  wish: wishFields()[0]?.value ?? "",
});

/** For those who can't see the card. */
const nameOf = ({ name = "" }: GiftType, index: number): string => `${name} ${index + 1}`;

export type ChosenCard = ReturnType<typeof chosen>;

const wishFields = () => find(`${PAGE}_wish`).filter((el) => el instanceof HTMLTextAreaElement);

function showType(card: Card, type: GiftType): void {
  card.type = type;
  card.images = attributesOf(type, "IM", "2").filter(isPicture);
  card.carousel = undefined;
  setValueElement(`#${PAGE}_type`, type.name);
  for (const box of find(`${PAGE}_slideImage`)) {
    // The cards of another type, or of an earlier gift
    makeCarousel(box).destroy();
    setHtml(box, join(...card.images.map((image, i) => safe`<div><img src="${image}" alt="${nameOf(type, i)}"></div>`)));
    box.hidden = card.images.length === 0;
    if (!box.hidden) card.carousel = makeCarousel(box, { loop: true, bullets: true });
  }
  writeWish("");
}

function writeWish(wish: string): void {
  for (const field of wishFields()) {
    field.value = wish;
    growingText(field);
  }
}

const attributesOf = ({ attributes }: GiftType, kind: string, place?: string): string[] =>
  toArrayObject(attributes).flatMap(({ type, area, value }) =>
    type === kind && value && (!place || area === place) ? [value] : [],
  );

/** Opens the list of card types. */
export function actionTypeImages(): void {
  const card = current;
  if (!card) return;
  const items = card.gift.types.map((type, i) => ({ label_item: type.name, value: String(i), type }));
  const now = String(card.gift.types.indexOf(card.type));
  pickItem(`#${PAGE}_type`, items, ({ type }) => showType(card, type), now);
}

/** Lists the ready-made wishes of the card's type, if it has any. */
export function gotoListMessage(): void {
  const card = current;
  if (!card) return;
  const wishes = attributesOf(card.type, "MS");
  if (wishes.length > 0) openWishes(card.gift, card.type.name ?? "", wishes, writeWish);
}

import { fill, isPicture, join, safe, setHtml, toSafeHtml } from "../../core/markup.ts";
import { toArrayObject } from "../../core/values.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { type Carousel, makeCarousel } from "../../platform/widgets/carousel.ts";
import { growingText } from "../../platform/widgets/growingText.ts";
import { find, showIf } from "../../screen/elements.ts";
import { setValueElement } from "../../screen/fields/fields.ts";
import { pickItem } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { openGiftConfirmation } from "./confirm.ts";
import type { GiftType } from "./functions.ts";
import { type GiftVisit, openGiftPage } from "./gift.ts";
import { openGiftPreview } from "./preview.ts";
import { openWishesPage } from "./wishes.ts";

const PAGE = "giftChooseImagePage";
/** The largest number of characters in a wish, if the source sets no limit of its own. */
const MAX_WISH_LENGTH = 300;

/** The amount and the source, as chosen on the page before. */
export interface GiftMoney {
  /** What each recipient gets, in đồng. */
  amount: number;
  source: ChosenSource;
}

/** What the card page shows now. */
interface CardPage extends GiftMoney {
  gift: GiftVisit;
  type: GiftType;
  carousel?: Carousel;
  /** The addresses of the type's cards, in the order of the carousel. */
  images: string[];
}

let current: CardPage | undefined;

/** Opens the page on which the customer chooses a greeting card and writes a wish. Some types have no cards, and the wish may stay empty. */
export function openGreetingCardPage(gift: GiftVisit, money: GiftMoney): void {
  const [type = {}] = gift.types;
  const card: CardPage = { ...money, gift, type, images: [] };
  current = card;
  showIf(`${PAGE}_chooseType`, gift.types.length > 1);
  const most = Number(money.source.record.msgMaxLength) || MAX_WISH_LENGTH;
  setValueElement(`#${PAGE}_title`, fill(toSafeHtml(getText("gift.importMessage")), most));
  for (const field of wishFields()) field.maxLength = most;
  openGiftPage(gift, PAGE);
  showCardType(card, type);
  bindClick(`#${PAGE}_preview`, () => openGiftPreview(readChosenCard(card)));
  bindClick(`#${PAGE}_send`, () => openGiftConfirmation(gift, readChosenCard(card)));
}

/** Returns the gift as the page shows it now, with the card in the middle of the carousel and the wish in the field. */
const readChosenCard = ({ amount, source, type, images, carousel }: CardPage) => ({
  amount,
  source,
  typeName: type.name ?? "",
  image: carousel && images[carousel.index()],
  imageName: carousel && cardName(type, carousel.index()),
  wish: wishFields()[0]?.value ?? "",
});

/** Returns a card's name for screen readers. */
const cardName = ({ name = "" }: GiftType, index: number): string => `${name} ${index + 1}`;

export type ChosenCard = ReturnType<typeof readChosenCard>;

const wishFields = () => find(`${PAGE}_wish`).filter((el) => el instanceof HTMLTextAreaElement);

/** Shows the cards of a type in the carousel, and empties the wish. */
function showCardType(card: CardPage, type: GiftType): void {
  card.type = type;
  card.images = readAttributes(type, "IM", "2").filter(isPicture);
  card.carousel = undefined;
  setValueElement(`#${PAGE}_type`, type.name);
  for (const box of find(`${PAGE}_slideImage`)) {
    // An earlier carousel may still be there, with the cards of another type or gift
    makeCarousel(box).destroy();
    setHtml(box, join(...card.images.map((image, i) => safe`<div><img src="${image}" alt="${cardName(type, i)}"></div>`)));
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

/** Returns the values of a type's attributes of one kind, and in one place if that is given. */
const readAttributes = ({ attributes }: GiftType, kind: string, place?: string): string[] =>
  toArrayObject(attributes).flatMap(({ type, area, value }) =>
    type === kind && value && (!place || area === place) ? [value] : [],
  );

/** Opens a list from which the customer chooses the type of cards. */
export function openCardTypeList(): void {
  const card = current;
  if (!card) return;
  const items = card.gift.types.map((type, i) => ({ label_item: type.name, value: String(i), type }));
  const now = String(card.gift.types.indexOf(card.type));
  pickItem(`#${PAGE}_type`, items, ({ type }) => showCardType(card, type), now);
}

/** Opens the list of ready-made wishes for the chosen type of cards. Does nothing if it has none. */
export function openWishList(): void {
  const card = current;
  if (!card) return;
  const wishes = readAttributes(card.type, "MS");
  if (wishes.length > 0) openWishesPage(card.gift, card.type.name ?? "", wishes, writeWish);
}

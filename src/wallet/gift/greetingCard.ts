import { fillHtml, isPictureAddress, joinHtml, safe, setHtml, toSafeHtml } from "../../core/markup.ts";
import { toArray } from "../../core/values.ts";
import type { ChosenSource } from "../../funds/picker.ts";
import { type Carousel, makeCarousel } from "../../platform/widgets/carousel.ts";
import { growWithText } from "../../platform/widgets/growingText.ts";
import { find, showIf } from "../../screen/elements.ts";
import { writeValue } from "../../screen/fields/fields.ts";
import { openPicker } from "../../screen/layers/pickers.ts";
import { bindClick } from "../../screen/taps/taps.ts";
import { getText } from "../../texts/texts.ts";
import { openGiftConfirmation } from "./confirm.ts";
import type { GiftType } from "./functions.ts";
import { type GiftFlow, openGiftPage } from "./gift.ts";
import { openGiftPreview } from "./preview.ts";
import { openWishesPage } from "./wishes.ts";

const PAGE = "giftChooseImagePage";
/** The largest number of characters in a wish, if the source sets no limit of its own. */
const MAX_WISH_LENGTH = 300;

export interface AmountAndSource {
  /** What each recipient gets, in đồng. */
  amount: number;
  source: ChosenSource;
}

/** What the page for the greeting card shows now. */
interface CardPage extends AmountAndSource {
  flow: GiftFlow;
  type: GiftType;
  carousel?: Carousel;
  /** The addresses of the cards of `type`, in the order of the carousel. */
  images: string[];
}

let current: CardPage | undefined;

/** Opens the page for choosing a greeting card and writing a wish. For a type of gift without cards, it has only the field for the wish. */
export function openGreetingCardPage(flow: GiftFlow, chosen: AmountAndSource): void {
  const [type = {}] = flow.types;
  const page: CardPage = { ...chosen, flow, type, images: [] };
  current = page;
  showIf(`${PAGE}_chooseType`, flow.types.length > 1);
  const maxLength = Number(chosen.source.record.msgMaxLength) || MAX_WISH_LENGTH;
  writeValue(`#${PAGE}_title`, fillHtml(toSafeHtml(getText("gift.importMessage")), maxLength));
  for (const field of wishFields()) field.maxLength = maxLength;
  openGiftPage(flow, PAGE);
  showGiftType(page, type);
  bindClick(`#${PAGE}_preview`, () => openGiftPreview(readGiftDraft(page)));
  bindClick(`#${PAGE}_send`, () => openGiftConfirmation(flow, readGiftDraft(page)));
}

/** Returns the gift as the page shows it now: with the card in the middle of the carousel and the wish in the field. */
const readGiftDraft = ({ amount, source, type, images, carousel }: CardPage) => ({
  amount,
  source,
  typeName: type.name ?? "",
  image: carousel && images[carousel.index()],
  imageName: carousel && cardName(type, carousel.index()),
  wish: wishFields()[0]?.value ?? "",
});

/** Returns the name of a greeting card for screen readers. */
const cardName = ({ name = "" }: GiftType, index: number): string => `${name} ${index + 1}`;

/** A gift before its confirmation: amount, source, greeting card and wish. */
export type GiftDraft = ReturnType<typeof readGiftDraft>;

const wishFields = () => find(`${PAGE}_wish`).filter((el) => el instanceof HTMLTextAreaElement);

/** Shows the greeting cards for a type of gift, and empties the wish. */
function showGiftType(page: CardPage, type: GiftType): void {
  page.type = type;
  page.images = readAttributes(type, "IM", "2").filter(isPictureAddress);
  page.carousel = undefined;
  writeValue(`#${PAGE}_type`, type.name);
  for (const box of find(`${PAGE}_slideImage`)) {
    // The box may still have the carousel of another type or gift
    makeCarousel(box).destroy();
    setHtml(box, joinHtml(...page.images.map((image, i) => safe`<div><img src="${image}" alt="${cardName(type, i)}"></div>`)));
    box.hidden = page.images.length === 0;
    if (!box.hidden) page.carousel = makeCarousel(box, { loop: true, bullets: true });
  }
  writeWish("");
}

function writeWish(wish: string): void {
  for (const field of wishFields()) {
    field.value = wish;
    growWithText(field);
  }
}

/** Returns the values of a gift type's attributes of one kind. With `place`, returns only those with that `area`. */
const readAttributes = ({ attributes }: GiftType, kind: string, place?: string): string[] =>
  toArray(attributes).flatMap(({ type, area, value }) => (type === kind && value && (!place || area === place) ? [value] : []));

/** Opens a list of gift types, such as New Year, over the greeting-card page. That page then shows the chosen type's cards and no wish. */
export function openGiftTypeList(): void {
  const page = current;
  if (!page) return;
  const items = page.flow.types.map((type, i) => ({ label_item: type.name, value: String(i), type }));
  const chosen = String(page.flow.types.indexOf(page.type));
  openPicker(`#${PAGE}_type`, items, ({ type }) => showGiftType(page, type), chosen);
}

/** Opens a page with ready-made wishes for the gift's type. A tap on one replaces the customer's wish. Does nothing if there are none. */
export function openWishesForType(): void {
  const page = current;
  if (!page) return;
  const wishes = readAttributes(page.type, "MS");
  if (wishes.length > 0) openWishesPage(page.flow, page.type.name ?? "", wishes, writeWish);
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import type { RouteEntry } from "../../core/service.ts";
import { isArray, toArrayObject } from "../../core/values.ts";
import { find, findIn, setBackground, showPicture } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { say } from "../../texts/texts.ts";
import type { GiftAmount, GiftBackground, GiftType } from "./functions.ts";

/** One visit: whom the customer gives something, and what there is to give. */
export interface Gift {
  visit: Visit;
  categoryCode: string;
  types: GiftType[];
  amounts: GiftAmount[];
  /** Behind each page. */
  background?: string;
  /** In the order in which they are shown. Each number stands there once. */
  recipients: Recipient[];
}

export interface Recipient {
  phone: string;
  /** As the contact is called. */
  name?: string;
  /** Not from the contacts: only its own button takes it out. */
  isTyped?: boolean;
  /** The bank's word on the number; nothing before it has been asked. */
  detailCode?: string;
  detailDesc?: string;
}

/** Whoever has this code gets the gift, and `detailDesc` says what they have to do for it. */
export const WITH_NOTICE = "ZLV-4028";

/** Those who get the gift as far as the bank knows. Of the others the list says why not. */
export const accepted = ({ recipients }: Gift): Recipient[] =>
  recipients.filter(({ detailCode = "" }) => ["14-000", WITH_NOTICE].includes(detailCode));

const PAGE = "giftChooseUserPage";
const BANNER = "ic/ic_png/banner-gift.svg";

/** Opens the gifts with the bank's catalogue, which is asked for each time. `begin` makes the first page ready. */
export function openGift({ categoryCode = "" }: RouteEntry, begin: (gift: Gift) => void): void {
  const visit = startVisit(PAGE);
  loadPage("view/gift/gift", () =>
    visit.ask(
      "getGiftCategoryList",
      { header: { categoryCode }, categoryCode },
      {
        done({ giftCategoryList, giftValues, backgroundImages }) {
          const [types, amounts] = [toArrayObject(giftCategoryList), toArrayObject(giftValues)];
          if (types.length === 0 || amounts.length === 0) {
            return popUp(say("Không tìm thấy thông tin quà tặng", "There are no gifts to choose from"));
          }
          const [background] = placed(backgroundImages, 1);
          showPictures(backgroundImages);
          begin({ visit, categoryCode, types, amounts, background, recipients: [] });
        },
      },
    ),
  );
}

/** Shows a page of the gifts before their background. */
export function showGiftPage(gift: Gift, page: string): void {
  for (const content of findIn(page, '[data-role="content"]')) setBackground(content, gift.background);
  changePage(page);
}

type Backgrounds = GiftBackground[] | GiftBackground | "" | null | undefined;

const placed = (images: Backgrounds, place: number): string[] =>
  toArrayObject(images).flatMap(({ orderNo, value }) => (Number(orderNo) === place && value ? [value] : []));

/** Only a picture that comes alone in a list is a banner; one that comes bare isn't. */
function showPictures(images: Backgrounds): void {
  const [image] = isArray(images) && images.length === 1 ? images : [];
  showPicture(`${PAGE}_banner`, image && (image.value || BANNER));
  for (const block of find(`${PAGE}_list`)) setBackground(block, placed(images, 2)[0]);
}

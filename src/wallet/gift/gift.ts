import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { isArray, toArrayObject } from "../../core/values.ts";
import { find, findIn, setBackground, showPicture } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadPage } from "../../screen/pages/loader.ts";
import { say } from "../../texts/texts.ts";
import type { GiftAmount, GiftBackground, GiftType } from "./functions.ts";

/** What the pages for sending a gift share during one visit: the recipients, and what the bank offers to give. */
export interface GiftVisit {
  visit: Visit;
  categoryCode: string;
  types: GiftType[];
  amounts: GiftAmount[];
  /** The address of the picture behind each page. */
  background?: string;
  /** In the order of the list on the page. No number comes twice. */
  recipients: Recipient[];
}

/** Somebody in the list of those who are to get the gift. */
export interface Recipient {
  phone: string;
  /** The contact's name. */
  name?: string;
  /** True for a typed number. It stays when the customer picks other contacts. */
  isTyped?: boolean;
  /** The bank's answer on whether this number can get a gift. Undefined until it has answered. */
  detailCode?: string;
  detailDesc?: string;
}

/** The bank's code for recipients who get the gift but have to do something first, which `detailDesc` says. */
export const ACCEPTED_WITH_NOTICE = "ZLV-4028";

/** Returns the recipients who can get a gift, by the bank's answer. */
export const acceptedRecipients = ({ recipients }: GiftVisit): Recipient[] =>
  recipients.filter(({ detailCode = "" }) => ["14-000", ACCEPTED_WITH_NOTICE].includes(detailCode));

const PAGE = "giftChooseUserPage";
const BANNER = "ic/ic_png/banner-gift.svg";

/** Loads the bank's catalogue of gifts for a new visit and runs `loaded`. If the catalogue is empty, the customer is told instead. */
export function loadGiftCatalogue({ categoryCode = "" }: Service, loaded: (gift: GiftVisit) => void): void {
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
          const [background] = backgroundsAt(backgroundImages, 1);
          showFirstPagePictures(backgroundImages);
          loaded({ visit, categoryCode, types, amounts, background, recipients: [] });
        },
      },
    ),
  );
}

/** Opens a page of the gifts with the background of this visit. */
export function openGiftPage(gift: GiftVisit, page: string): void {
  for (const content of findIn(page, '[data-role="content"]')) setBackground(content, gift.background);
  changePage(page);
}

type Backgrounds = GiftBackground[] | GiftBackground | "" | null | undefined;

/** Returns the addresses of the pictures for one place: 1 behind the pages, 2 behind the list of recipients. */
const backgroundsAt = (images: Backgrounds, place: number): string[] =>
  toArrayObject(images).flatMap(({ orderNo, value }) => (Number(orderNo) === place && value ? [value] : []));

/** Shows the banner of the first page and the picture behind its list. Only a picture that is alone in a list is a banner. */
function showFirstPagePictures(images: Backgrounds): void {
  const [image] = isArray(images) && images.length === 1 ? images : [];
  showPicture(`${PAGE}_banner`, image && (image.value || BANNER));
  for (const block of find(`${PAGE}_list`)) setBackground(block, backgroundsAt(images, 2)[0]);
}

import { startVisit, type Visit } from "../../backend/visit.ts";
import type { Service } from "../../core/service.ts";
import { isArray, toArray } from "../../core/values.ts";
import { find, findIn, setBackgroundPicture, showPicture } from "../../screen/elements.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { changePage } from "../../screen/pages/changePage.ts";
import { loadView } from "../../screen/pages/loader.ts";
import { say } from "../../texts/texts.ts";
import type { GiftAmount, GiftBackground, GiftType } from "./functions.ts";

/** All that the pages for sending a gift know during one visit: the recipients, and the types and amounts that the bank offers. */
export interface GiftFlow {
  visit: Visit;
  categoryCode: string;
  types: GiftType[];
  amounts: GiftAmount[];
  /** The address of the picture behind all pages. */
  background?: string;
  /** No number comes twice. The customer's own number is among them only if they have picked no other. */
  recipients: Recipient[];
}

/** A person to whom the customer wants to send the gift. */
export interface Recipient {
  phone: string;
  name?: string;
  /** True for a typed number, which stays when the customer picks other contacts. */
  isTyped?: boolean;
  /** The bank's answer on whether this number can get a gift. Undefined until it has answered. */
  detailCode?: string;
  detailDesc?: string;
}

/** The bank's code for recipients who get the gift but have to do something first, which `detailDesc` says. */
export const ACCEPTED_WITH_NOTICE = "ZLV-4028";

/** Returns the recipients who can get a gift, by the bank's answer. */
export const acceptedRecipients = ({ recipients }: GiftFlow): Recipient[] =>
  recipients.filter(({ detailCode = "" }) => ["14-000", ACCEPTED_WITH_NOTICE].includes(detailCode));

const PAGE = "giftChooseUserPage";
const BANNER = "ic/ic_png/banner-gift.svg";

/** Asks the bank which gifts it offers, and passes them to `done` in a new flow. If there are none, a message says so. Opens no page. */
export function startGiftFlow({ categoryCode = "" }: Service, done: (flow: GiftFlow) => void): void {
  const visit = startVisit(PAGE);
  loadView("view/gift/gift", () =>
    visit.ask(
      "getGiftCategoryList",
      { header: { categoryCode }, categoryCode },
      {
        done({ giftCategoryList, giftValues, backgroundImages }) {
          const [types, amounts] = [toArray(giftCategoryList), toArray(giftValues)];
          if (types.length === 0 || amounts.length === 0) {
            return popUp(say("Không tìm thấy thông tin quà tặng", "There are no gifts to choose from"));
          }
          const [background] = backgroundsAt(backgroundImages, 1);
          showFirstPagePictures(backgroundImages);
          done({ visit, categoryCode, types, amounts, background, recipients: [] });
        },
      },
    ),
  );
}

/** Opens one of the pages for sending a gift, with the background picture that the bank has sent. */
export function openGiftPage(flow: GiftFlow, pageId: string): void {
  for (const content of findIn(pageId, '[data-role="content"]')) setBackgroundPicture(content, flow.background);
  changePage(pageId);
}

type Backgrounds = GiftBackground[] | GiftBackground | "" | null | undefined;

/** Returns the addresses of the background pictures: for `place` 1 behind all pages, for 2 behind the list of recipients. */
const backgroundsAt = (images: Backgrounds, place: number): string[] =>
  toArray(images).flatMap(({ orderNo, value }) => (Number(orderNo) === place && value ? [value] : []));

/** Shows the banner of the first page and the picture behind its list. The bank's picture is a banner only if it sends just one. */
function showFirstPagePictures(images: Backgrounds): void {
  const [image] = isArray(images) && images.length === 1 ? images : [];
  showPicture(`${PAGE}_banner`, image && (image.value || BANNER));
  for (const block of find(`${PAGE}_list`)) setBackgroundPicture(block, backgroundsAt(images, 2)[0]);
}

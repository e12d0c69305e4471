import { askQuietly } from "../../backend/query.ts";
import { UITYPE } from "../../core/constants.ts";
import { toArrayObject } from "../../core/values.ts";
import { showPicture } from "../../screen/elements.ts";

export const PLAIN_CARD = "images/lixi.svg";

/** Shows the card that a gift has come with; the plain one for any that isn't the bank's. */
export const showCardPicture = (place: string, address = ""): void =>
  showIfOffered(place, address, (picture) => showPicture(place, picture), address && PLAIN_CARD);

/** What each place is to show, as soon as the bank has said that it offers it. */
const wanted = new Map<string, string>();

/**
 * A gift names its pictures by address, which whoever sends it may have written, and a picture can say anything: only those that the
 * bank itself offers for gifts are shown. Until it has answered the plain one stands there.
 */
export function showIfOffered(place: string, address: string, show: (picture: string) => void, plain = ""): void {
  wanted.set(place, address);
  show(plain);
  if (!address || address === plain) return;
  askPictures((offered) => {
    if (wanted.get(place) === address && offered.includes(address)) show(address);
  });
}

/** The bank lists them by the service that sends gifts. */
function askPictures(done: (addresses: string[]) => void): void {
  askQuietly("getListProductCategory", {}, (services) => {
    const service = toArrayObject(services?.productCategoryList).find(({ uiType }) => uiType === UITYPE.GIFT);
    if (!service) return;
    const { categoryCode } = service;
    askQuietly("getGiftCategoryList", { header: { categoryCode }, categoryCode }, (gifts) => {
      const ofTypes = toArrayObject(gifts?.giftCategoryList).flatMap(({ attributes }) => toArrayObject(attributes));
      const pictures = [...ofTypes.filter(({ type }) => type === "IM"), ...toArrayObject(gifts?.backgroundImages)];
      done(pictures.flatMap(({ value }) => value ?? []));
    });
  });
}

import { signedIn } from "../session/prompt.ts";
import { openFlightClaim } from "./claim/claim.ts";
import { openGameList, openGamePurchase } from "./game/games.ts";
import { openGiftTypeList, openWishesForType } from "./gift/greetingCard.ts";
import { openContactPicker, openGiftRecipients, removeRecipient } from "./gift/recipients.ts";
import { openShopSite, openShops } from "./shop/shops.ts";
import "./wallet.css";

/** The functions of games, gifts, shops and claims that native, views and other features call by name. */
export const names = {
  GamePurchaseObj: { startPage: openGameList, loadGamePurchase: openGamePurchase },
  GiftOBJ: {
    startPage: signedIn(openGiftRecipients),
    openContactBook: openContactPicker,
    clearListPhone: removeRecipient,
    actionTypeImages: openGiftTypeList,
    gotoListMessage: openWishesForType,
  },
  Merchant: { start: openShops, openDetail: openShopSite },
  TranferInsurrance: { startPage: signedIn(openFlightClaim) },
};

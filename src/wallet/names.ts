import { signedIn } from "../session/prompt.ts";
import { openClaim } from "./claim/claim.ts";
import { loadGamePurchase, openGames } from "./game/games.ts";
import { openCardTypeList, openWishList } from "./gift/card.ts";
import { openContactBook, openGiftRecipients, removeRecipient } from "./gift/recipients.ts";
import { openShopSite, openShops } from "./shop/merchant.ts";
import "./wallet.css";

/** The functions of games, gifts, shops and claims that native, views and other features call by name. */
export const names = {
  GamePurchaseObj: { startPage: openGames, loadGamePurchase },
  GiftOBJ: {
    startPage: signedIn(openGiftRecipients),
    openContactBook,
    clearListPhone: removeRecipient,
    actionTypeImages: openCardTypeList,
    gotoListMessage: openWishList,
  },
  Merchant: { start: openShops, openDetail: openShopSite },
  TranferInsurrance: { startPage: signedIn(openClaim) },
};

import { signedIn } from "../session/prompt.ts";
import { startPage as openClaim } from "./claim/claim.ts";
import { loadGamePurchase, startPage as openGames } from "./game/games.ts";
import { actionTypeImages, gotoListMessage } from "./gift/card.ts";
import { clearListPhone, openContactBook, startPage as openGifts } from "./gift/recipients.ts";
import { openDetail, startShopping } from "./shop/merchant.ts";
import "./wallet.css";

export const names = {
  GamePurchaseObj: { startPage: openGames, loadGamePurchase },
  GiftOBJ: { startPage: signedIn(openGifts), openContactBook, clearListPhone, actionTypeImages, gotoListMessage },
  Merchant: { start: startShopping, openDetail },
  TranferInsurrance: { startPage: signedIn(openClaim) },
};

import { signedIn } from "../session/prompt.ts";
import { openClaim } from "./claim/claim.ts";
import { loadGamePurchase, openGames } from "./game/games.ts";
import { actionTypeImages, gotoListMessage } from "./gift/card.ts";
import { clearListPhone, openContactBook, openRecipients } from "./gift/recipients.ts";
import { openDetail, startShopping } from "./shop/merchant.ts";
import "./wallet.css";

export const names = {
  GamePurchaseObj: { startPage: openGames, loadGamePurchase },
  GiftOBJ: { startPage: signedIn(openRecipients), openContactBook, clearListPhone, actionTypeImages, gotoListMessage },
  Merchant: { start: startShopping, openDetail },
  TranferInsurrance: { startPage: signedIn(openClaim) },
};

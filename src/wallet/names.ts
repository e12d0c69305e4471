import { loadGamePurchase, startPage as openGames } from "./game/games.ts";
import "./wallet.css";

export const names = {
  GamePurchaseObj: { startPage: openGames, loadGamePurchase },
};

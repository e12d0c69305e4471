import type { OneOrMany } from "../../core/values.ts";

/** A game for which accounts can be topped up or card codes bought. */
export interface Game {
  name?: string;
  productCode?: string;
  imageUrl?: string;
  /** A short text such as "-2%". */
  discountRate?: string;
  /** The face values in đồng, separated by "|". */
  amount?: string | number;
}

/** A card that the customer has bought. Anyone who knows its code can use it, once. */
export interface ScratchCard {
  cardCode?: string;
  cardSerial?: string;
  expireDate?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListDenominations: {
      request: { header: { categoryCode: string }; productType: "GAME_TOPUP" | "GAME_CARD" };
      answer: { listDenominations?: OneOrMany<Game> };
    };
    buyCard: {
      request: BankFunctions["doTopup"]["request"];
      answer: { scratchCardInfos?: OneOrMany<ScratchCard> };
    };
  }
}

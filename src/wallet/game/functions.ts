import type { Many } from "../../core/values.ts";

/** A game whose accounts can be topped up, or whose cards are sold. */
export interface Game {
  name?: string;
  productCode?: string;
  imageUrl?: string;
  /** A few words, as "-2%". */
  discountRate?: string;
  /** Face values in đồng, with "|" between them. */
  amount?: string | number;
}

/** What the customer has bought: it can be used once, by whoever knows its code. */
export interface ScratchCard {
  cardCode?: string;
  cardSerial?: string;
  expireDate?: string;
}

declare module "../../backend/functions.ts" {
  interface BankFunctions {
    getListDenominations: {
      ask: { header: { categoryCode: string }; productType: "GAME_TOPUP" | "GAME_CARD" };
      answer: { listDenominations?: Many<Game> };
    };
    buyCard: {
      ask: BankFunctions["doTopup"]["ask"];
      answer: { scratchCardInfos?: Many<ScratchCard> };
    };
  }
}

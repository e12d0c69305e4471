import type { Fact } from "../../screen/facts.ts";
import type { TextKey } from "../../texts/keys.ts";
import { say } from "../../texts/texts.ts";

/** In what topping up the account of a game and buying its cards differ. */
export interface Kind {
  productType: "GAME_TOPUP" | "GAME_CARD";
  title(): string;
  valuesTitle: TextKey;
  /** What the bank books it as. */
  describe(account: string, game: string): string;
  /** What is bought. */
  account(account: string): Fact;
  doneTitle(): string;
}

/** For the account that the customer names. */
export const topUp: Kind = {
  productType: "GAME_TOPUP",
  title: () => say("Nạp tiền game", "Top up a game"),
  valuesTitle: "game.title_mg_acc",
  describe: (account) => `Nạp tiền cho tài khoản ${account}`,
  account: (account) => [say("Nạp cho tài khoản", "Account"), account],
  doneTitle: () => say("Thanh toán thành công", "Payment successful"),
};

/** The "account" is the number of cards. */
const cards: Kind = {
  productType: "GAME_CARD",
  title: () => say("Mua mã thẻ cào", "Buy card codes"),
  valuesTitle: "game.title_mg_card",
  describe: (_, game) => `Mua mã thẻ ${game}`,
  account: (quantity) => [say("Số lượng thẻ", "Number of cards"), quantity],
  doneTitle: () => say("Mua mã thẻ thành công", "Card codes bought"),
};

export const kindOf = (categoryCode: string): Kind => (categoryCode === "D_GAME_ACC" ? topUp : cards);

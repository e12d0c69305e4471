import { addCurrency } from "../../core/checks.ts";
import { plainMoney } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import { totalRow } from "../totalRow.ts";

/** What the customer gets, and what it costs. */
export interface Goods {
  /** That is topped up; of cards their number. */
  account: string;
  /** The face value. */
  amount: number;
  /** With fees and promotions. */
  total: number;
}

/** In what topping up the account of a game and buying its cards differ. */
export interface Kind {
  productType: "GAME_TOPUP" | "GAME_CARD";
  title(): string;
  valuesTitle: TextKey;
  payLabel(): string;
  /** What the bank books it as. */
  describe(account: string, game: string): string;
  /** What is bought, on the confirmation. */
  rows(goods: Goods): Fact[];
  doneTitle(): string;
  /** What the receipt says in large figures, and below the game's name. */
  receipt(goods: Goods): { sum: number; rows: Fact[] };
}

/** For the account that the customer names. */
export const topUp: Kind = {
  productType: "GAME_TOPUP",
  title: () => say("Nạp tiền game", "Top up a game"),
  valuesTitle: "game.title_mg_acc",
  payLabel: () => say("Nạp tiền", "Top up"),
  describe: (account) => `Nạp tiền cho tài khoản ${account}`,
  rows: ({ account, amount }) => [
    [say("Nạp cho tài khoản", "Account"), account],
    [say("Số tiền nạp (đ)", "Top-up amount (d)"), plainMoney(amount)],
  ],
  doneTitle: () => say("Thanh toán thành công", "Payment successful"),
  receipt: ({ account, amount, total }) => ({
    sum: amount,
    rows: [[getText("payment.customer_code"), account], totalRow(total)],
  }),
};

const cards: Kind = {
  productType: "GAME_CARD",
  title: () => say("Mua mã thẻ cào", "Buy card codes"),
  valuesTitle: "game.title_mg_card",
  payLabel: () => say("Thực hiện", "Proceed"),
  describe: (_, game) => `Mua mã thẻ ${game}`,
  rows: ({ account: quantity, amount }) => [
    [addCurrency(getText("game.title_mg_card")), plainMoney(amount)],
    [say("Số lượng thẻ", "Number of cards"), quantity],
  ],
  doneTitle: () => say("Mua mã thẻ thành công", "Card codes bought"),
  receipt: (goods) => ({ sum: goods.total, rows: cards.rows(goods) }),
};

export const kindOf = (categoryCode: string): Kind => (categoryCode === "D_GAME_ACC" ? topUp : cards);

import { addCurrency } from "../../core/checks.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import { totalRow } from "../totalRow.ts";

/** What the customer buys for a game, and what it costs. */
export interface Goods {
  /** The game account to top up. For cards: how many. */
  account: string;
  /** The face value in đồng. */
  amount: number;
  /** What the customer pays, with fees and promotions. */
  total: number;
}

/** The texts and values in which topping up a game account and buying card codes differ. */
export interface PurchaseKind {
  productType: "GAME_TOPUP" | "GAME_CARD";
  title(): string;
  valuesTitle: TextKey;
  payLabel(): string;
  /** Makes the text under which the bank books the purchase. */
  describe(account: string, game: string): string;
  /** Makes the rows of the confirmation that say what is bought. */
  rows(goods: Goods): Fact[];
  doneTitle(): string;
  /** Returns the amount that the receipt shows large, and the rows below the game's name. */
  receipt(goods: Goods): { sum: number; rows: Fact[] };
}

/** Topping up the game account that the customer names. */
export const topUp: PurchaseKind = {
  productType: "GAME_TOPUP",
  title: () => say("Nạp tiền game", "Top up a game"),
  valuesTitle: "game.title_mg_acc",
  payLabel: () => say("Nạp tiền", "Top up"),
  describe: (account) => `Nạp tiền cho tài khoản ${account}`,
  rows: ({ account, amount }) => [
    [say("Nạp cho tài khoản", "Account"), account],
    [say("Số tiền nạp (đ)", "Top-up amount (d)"), formatAmount(amount)],
  ],
  doneTitle: () => say("Thanh toán thành công", "Payment successful"),
  receipt: ({ account, amount, total }) => ({
    sum: amount,
    rows: [[getText("payment.customer_code"), account], totalRow(total)],
  }),
};

/** Buying card codes, which anyone can use for a game. */
const cards: PurchaseKind = {
  productType: "GAME_CARD",
  title: () => say("Mua mã thẻ cào", "Buy card codes"),
  valuesTitle: "game.title_mg_card",
  payLabel: () => say("Thực hiện", "Proceed"),
  describe: (_, game) => `Mua mã thẻ ${game}`,
  rows: ({ account: quantity, amount }) => [
    [addCurrency(getText("game.title_mg_card")), formatAmount(amount)],
    [say("Số lượng thẻ", "Number of cards"), quantity],
  ],
  doneTitle: () => say("Mua mã thẻ thành công", "Card codes bought"),
  receipt: (goods) => ({ sum: goods.total, rows: cards.rows(goods) }),
};

/** Returns what a category of the game services sells: top-ups of game accounts, or card codes. */
export const purchaseKind = (categoryCode: string): PurchaseKind => (categoryCode === "D_GAME_ACC" ? topUp : cards);

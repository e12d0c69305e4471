import { addCurrency } from "../../core/checks.ts";
import { formatAmount } from "../../platform/widgets/money.ts";
import type { Fact } from "../../screen/facts.ts";
import type { TextKey } from "../../texts/keys.ts";
import { getText, say } from "../../texts/texts.ts";
import { totalFact } from "../totalFact.ts";

/** What the customer buys for a game, and what it costs. */
export interface Goods {
  /** The game account to top up or, for card codes, the number of cards. */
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
  /** Returns the text under which the bank books the purchase. */
  describe(account: string, game: string): string;
  /** Returns what is bought, as the confirmation shows it. */
  facts(goods: Goods): Fact[];
  receiptTitle(): string;
  /** Returns the amount that the receipt shows large, and the facts below the game's name. */
  receipt(goods: Goods): { sum: number; facts: Fact[] };
}

/** Topping up the game account that the customer names. */
export const topUp: PurchaseKind = {
  productType: "GAME_TOPUP",
  title: () => say("Nạp tiền game", "Top up a game"),
  valuesTitle: "game.title_mg_acc",
  payLabel: () => say("Nạp tiền", "Top up"),
  describe: (account) => `Nạp tiền cho tài khoản ${account}`,
  facts: ({ account, amount }) => [
    [say("Nạp cho tài khoản", "Account"), account],
    [say("Số tiền nạp (đ)", "Top-up amount (d)"), formatAmount(amount)],
  ],
  receiptTitle: () => say("Thanh toán thành công", "Payment successful"),
  receipt: ({ account, amount, total }) => ({
    sum: amount,
    facts: [[getText("payment.customer_code"), account], totalFact(total)],
  }),
};

/** Buying card codes, which anyone can use for a game. */
const cards: PurchaseKind = {
  productType: "GAME_CARD",
  title: () => say("Mua mã thẻ cào", "Buy card codes"),
  valuesTitle: "game.title_mg_card",
  payLabel: () => say("Thực hiện", "Proceed"),
  describe: (_, game) => `Mua mã thẻ ${game}`,
  facts: ({ account: quantity, amount }) => [
    [addCurrency(getText("game.title_mg_card")), formatAmount(amount)],
    [say("Số lượng thẻ", "Number of cards"), quantity],
  ],
  receiptTitle: () => say("Mua mã thẻ thành công", "Card codes bought"),
  receipt: (goods) => ({ sum: goods.total, facts: cards.facts(goods) }),
};

/** Returns `topUp` for the category of game accounts, else the kind for card codes. */
export const purchaseKind = (categoryCode: string): PurchaseKind => (categoryCode === "D_GAME_ACC" ? topUp : cards);

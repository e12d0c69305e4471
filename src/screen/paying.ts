import { formatAmount } from "../platform/widgets/money.ts";
import { getText, say } from "../texts/texts.ts";
import { type Fact, factRows } from "./facts.ts";
import { writeValue } from "./fields/fields.ts";

/** What a receipt says about who was paid, and from what. */
export interface PayeeAndSource {
  /** Usually a `providerFact`. */
  payee: Fact;
  /** The name of the wallet, account or card that pays. */
  source: string;
  /** The codes by which the payee knows the customer, or what is bought. */
  codes?: Fact[];
}

/** What every confirmation shows first, in the view's part "paying". */
export interface TotalAndSource {
  /** The whole amount that leaves the source. */
  total: number;
  source: string;
}

/** Writes the total and the source into a confirmation page. Its view must have the part "paying". */
export function writeTotalAndSource(pageId: string, { total, source }: TotalAndSource): void {
  writeValue(`#${pageId}_totalAmount`, formatAmount(total));
  writeValue(`#${pageId}_sourceName`, source);
}

/** Writes payee, codes and source into a receipt's `dl` with the id `${pageId}_parties`. The view's part "receipt" has none. */
export const writePayeeAndSource = (pageId: string, { payee, codes = [], source }: PayeeAndSource): void =>
  writeValue(`#${pageId}_parties`, factRows([payee, ...codes, [getText("common.source_money"), source]]));

/** Returns the name of the customer's wallet with its number. */
export const walletName = (number: string): string => `${say("Ví Pennivo", "Pennivo wallet")} ${number}`;

/** Returns the name of a card with its first and last four digits. */
export const cardName = (number: string): string => `${say("Thẻ", "Card")} ${maskCardNumber(number)}`;

/** Returns the first and last four digits of a card's number. */
export const maskCardNumber = (number: string): string => `${number.slice(0, 4)}\u00a0****\u00a0${number.slice(-4)}`;

/** Returns the provider's name with the label "provider". */
export const providerFact = (name: string): Fact => [getText("payment.provider"), name];

import { formatAmount } from "../platform/widgets/money.ts";
import { getText, say } from "../texts/texts.ts";
import { type Fact, factRows } from "./facts.ts";
import { setValueElement } from "./fields/fields.ts";

/** Who gets the money, and where it comes from. */
export interface Parties {
  /** Usually `companyRow`. */
  payee: Fact;
  /** The name of the account or card that pays. */
  source: string;
  /** The codes by which the payee knows the customer, or what is bought. */
  codes?: Fact[];
}

/** What every confirmation shows first, in the view's part "paying". */
export interface Paying {
  /** The whole amount that leaves the source. */
  total: number;
  source: string;
}

/** Writes total and source into a confirmation page. */
export function writePaying(page: string, { total, source }: Paying): void {
  setValueElement(`#${page}_totalAmount`, formatAmount(total));
  setValueElement(`#${page}_sourceName`, source);
}

/** Writes payee, codes and source into a receipt, which may serve as proof for others. */
export const writeParties = (page: string, { payee, codes = [], source }: Parties): void =>
  setValueElement(`#${page}_parties`, factRows([payee, ...codes, [getText("common.source_money"), source]]));

/** Returns the name of the customer's wallet with its number. */
export const walletName = (number: string): string => `${say("Ví Pennivo", "Pennivo wallet")} ${number}`;

/** Returns the name of a card with its first and last four digits. */
export const cardName = (number: string): string =>
  `${say("Thẻ", "Card")} ${number.slice(0, 4)}\u00a0****\u00a0${number.slice(-4)}`;

/** Returns the provider's name as a fact. */
export const companyRow = (name: string): Fact => [getText("payment.provider"), name];

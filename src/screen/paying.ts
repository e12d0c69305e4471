import { plainMoney } from "../platform/widgets/money.ts";
import { getText, say } from "../texts/texts.ts";
import { type Fact, factRows } from "./facts.ts";
import { setValueElement } from "./fields/fields.ts";

/** To whom money goes, and from where. */
export interface Parties {
  /** As a rule `companyRow`. */
  payee: Fact;
  /** The name of the account or card that pays. */
  source: string;
  /** What the payee knows the customer by, or what is bought there. */
  codes?: Fact[];
}

/** What every confirmation says first, in the view part "paying". To whom and at what cost, its page says below in rows of its own. */
export interface Paying {
  /** All that leaves the source. */
  total: number;
  source: string;
}

export function writePaying(page: string, { total, source }: Paying): void {
  setValueElement(`#${page}_totalAmount`, plainMoney(total));
  setValueElement(`#${page}_sourceName`, source);
}

/** On the receipt, which proves it to others. */
export const writeParties = (page: string, { payee, codes = [], source }: Parties): void =>
  setValueElement(`#${page}_parties`, factRows([payee, ...codes, [getText("common.source_money"), source]]));

/** Where the customer has no choice it is their wallet that pays. */
export const walletName = (number: string): string => `${say("Ví Pennivo", "Pennivo wallet")} ${number}`;

/** A card's number is never shown whole. */
export const cardName = (number: string): string =>
  `${say("Thẻ", "Card")} ${number.slice(0, 4)}\u00a0****\u00a0${number.slice(-4)}`;

export const companyRow = (name: string): Fact => [getText("payment.provider"), name];

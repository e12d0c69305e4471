import { plainMoney } from "../platform/widgets/money.ts";
import { getText, say } from "../texts/texts.ts";
import { findIn } from "./elements.ts";
import { setValueElement } from "./fields/fields.ts";
import { type Row, renderRows } from "./rows.ts";

/** To whom money goes, and from where. */
export interface Parties {
  /** As a rule `companyRow`. */
  payee: Row;
  /** The name of the account or card that pays. */
  source: string;
}

/** What every confirmation says first, in the view part "paying": how much leaves, to whom, from where and at what cost. */
export interface Paying extends Parties {
  /** All that leaves the source. */
  total: number;
  /** What the payee knows the customer by, or what is bought there. */
  codes?: Row[];
  /** What adds up to the total. */
  costs: Row[];
}

export function writePaying(page: string, { total, payee, codes = [], source, costs }: Paying): void {
  setValueElement(`#${page}_totalAmount`, plainMoney(total));
  setValueElement(`#${page}_payee`, renderRows([payee, ...codes], "facts"));
  setValueElement(`#${page}_sourceName`, source);
  setValueElement(`#${page}_costs`, renderRows(costs, "facts"));
}

/** The customer has changed what they pay: no amount holds until the next is known. */
export function withdrawAmounts(page: string): void {
  setValueElement(`#${page}_totalAmount`, "_");
  setValueElement(findIn(`#${page}_costs`, "dd"), "_");
}

/** The same again on the receipt, which proves it to others. */
export const writeParties = (page: string, { payee, source }: Parties): void =>
  setValueElement(`#${page}_parties`, renderRows([payee, { label: getText("common.source_money"), value: source }], "facts"));

/** Where the customer has no choice it is their wallet that pays. */
export const walletName = (number: string): string => `${say("Ví Pennivo", "Pennivo wallet")} ${number}`;

export const companyRow = (name: string): Row => ({ label: getText("payment.provider"), value: name });

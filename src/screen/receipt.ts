import { getTimeNow } from "../core/dates.ts";
import { join, type Safe } from "../core/markup.ts";
import { getText, say } from "../texts/texts.ts";
import { largeSum, type Sum } from "./facts.ts";
import { setValueElement } from "./fields/fields.ts";

/** What a page of the view part "receipt" says: what has been done, for how much, and more in sections below. */
export interface Receipt {
  title: string;
  sum: Sum;
  sections: Safe[];
}

/** How a receipt writes its time: as a rule `timeAlone`. */
export type Stamp = () => string;

export const timeAlone: Stamp = () => getTimeNow().datetimeshow;
export const namedDayFirst: Stamp = () => getText("b.time") + getTimeNow().datetimeshow;
export const namedHourFirst: Stamp = () => getText("b.time") + getTimeNow().datetimeshowhh;

/** By which bank and customer find the transaction again. Every receipt has a place for it. */
export const writeTransactionNumber = (page: string, transId: string): void =>
  setValueElement(`#${page}_transId`, transId && `${say("Mã giao dịch", "Transaction number")}: ${transId}`);

export function writeReceipt(page: string, { title, sum, sections }: Receipt): void {
  setValueElement(`#${page}_title`, title);
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_detail`, join(...sections));
}

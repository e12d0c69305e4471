import { getTimeNow } from "../core/dates.ts";
import { join, type Safe } from "../core/markup.ts";
import { getText, say } from "../texts/texts.ts";
import { largeSum, type Sum } from "./facts.ts";
import { setValueElement } from "./fields/fields.ts";

/** What a page of the view part "receipt" says: what has been done, for how much, and more in sections below. */
export interface Receipt {
  title: string;
  /** When it was done; the date and the time when nothing is said. */
  time?: string;
  sum: Sum;
  sections: Safe[];
}

/** "Thời gian: 10:30:00 - 25/12/2026", as on the receipts of overdrafts. */
export const timeFirst = (): string => getText("b.time") + getTimeNow().datetimeshowhh;

/** By which bank and customer find the transaction again. Every receipt has a place for it. */
export const writeTransactionNumber = (page: string, transId: string): void =>
  setValueElement(`#${page}_transId`, transId && `${say("Mã giao dịch", "Transaction number")}: ${transId}`);

export function writeReceipt(page: string, { title, time = getTimeNow().datetimeshow, sum, sections }: Receipt): void {
  setValueElement(`#${page}_title`, title);
  setValueElement(`#${page}_time`, time);
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_detail`, join(...sections));
}

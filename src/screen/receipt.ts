import { getTimeNow } from "../core/dates.ts";
import { join, type Safe } from "../core/markup.ts";
import { getText, say } from "../texts/texts.ts";
import { largeSum, type Sum } from "./facts.ts";
import { setValueElement } from "./fields/fields.ts";

/** The content of a page with the view's part "receipt". */
export interface Receipt {
  title: string;
  sum: Sum;
  sections: Safe[];
}

/** Returns the current time as a receipt shows it. Usually `timeAlone`. */
export type Stamp = () => string;

/** Returns date and time without a label. */
export const timeAlone: Stamp = () => getTimeNow().datetimeshow;
/** Returns the time with its label, the date first. */
export const namedDayFirst: Stamp = () => getText("b.time") + getTimeNow().datetimeshow;
/** Returns the time with its label, the hour first. */
export const namedHourFirst: Stamp = () => getText("b.time") + getTimeNow().datetimeshowhh;

/** Writes the transaction's number into a receipt. Bank and customer find the transaction by it. */
export const writeTransactionNumber = (page: string, transId: string): void =>
  setValueElement(`#${page}_transId`, transId && `${say("Mã giao dịch", "Transaction number")}: ${transId}`);

/** Writes title, amount and sections into a receipt. */
export function writeReceipt(page: string, { title, sum, sections }: Receipt): void {
  setValueElement(`#${page}_title`, title);
  setValueElement(`#${page}_sum`, largeSum(sum));
  setValueElement(`#${page}_detail`, join(...sections));
}

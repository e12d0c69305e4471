import { formatNow } from "../core/dates.ts";
import { joinHtml, type SafeHtml } from "../core/markup.ts";
import { getText, say } from "../texts/texts.ts";
import { largeSum, type Sum } from "./facts.ts";
import { writeValue } from "./fields/fields.ts";

/** The content of a page with the view's part "receipt". */
export interface Receipt {
  title: string;
  sum: Sum;
  /** Usually made by `factSection`. */
  sections: SafeHtml[];
}

/** Returns the current time as a receipt shows it. Usually `unlabelledTime`. */
export type ReceiptTime = () => string;

/** Returns the current time as "31/12/2026 - 23:59:59". */
export const unlabelledTime: ReceiptTime = () => formatNow().datetimeshow;
/** Returns the current time with its label, the date first. */
export const labelledDateFirst: ReceiptTime = () => getText("b.time") + formatNow().datetimeshow;
/** Returns the current time with its label, the hour first. */
export const labelledHourFirst: ReceiptTime = () => getText("b.time") + formatNow().datetimeshowhh;

/** Writes the transaction's number into the receipt page with this id. */
export const writeTransactionNumber = (pageId: string, transId: string): void =>
  writeValue(`#${pageId}_transId`, transId && `${say("Mã giao dịch", "Transaction number")}: ${transId}`);

/**
 * Writes title, amount and sections into a receipt page, whose view must have the part "receipt". Call it in a transaction's `fillReceipt`
 * or in the `fill` of `fillAndOpenReceipt`.
 */
export function writeReceipt(pageId: string, { title, sum, sections }: Receipt): void {
  writeValue(`#${pageId}_title`, title);
  writeValue(`#${pageId}_sum`, largeSum(sum));
  writeValue(`#${pageId}_detail`, joinHtml(...sections));
}

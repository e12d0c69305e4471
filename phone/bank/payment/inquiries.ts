import type { BankRow, Bill } from "../../../src/payment/functions.ts";
import { isSameRecord } from "../checks.ts";
import type { RequestContext } from "../context.ts";
import { perCustomer } from "../store.ts";

/** A provider's answer for a customer's code. */
export interface InquiryResult {
  bills: Bill[];
  information: BankRow[];
}

export const row = (displayName: string, displayValue: string, columnName?: string, orderNo?: string): BankRow => ({
  displayName,
  displayValue,
  columnName,
  displayType: "VA",
  orderNo,
});

/** The bills that the customer was shown for a code. */
export interface Inquiry {
  providerCode: string;
  code: string;
  bills: Bill[];
}

/** Returns all inquiries of a customer, the latest first. */
const inquiriesOf = perCustomer<Inquiry[]>(() => []);

/** Remembers the bills that the customer is now shown, and returns them. */
export function rememberBills({ store, header }: RequestContext, code: string, bills: Bill[]): Bill[] {
  inquiriesOf(store).unshift({ providerCode: header.providerCode, code, bills });
  return bills;
}

/** Finds the latest inquiry that these bills come from. They must be unchanged, except for the fields in `filled`. */
export const findInquiry = ({ store, header }: RequestContext, paid: Bill[], ...filled: (keyof Bill)[]): Inquiry | undefined =>
  inquiriesOf(store).find(
    ({ providerCode, bills }) =>
      providerCode === header.providerCode && paid.every((bill) => bills.some((one) => isSameRecord(bill, one, ...filled))),
  );

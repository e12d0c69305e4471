import type { Bill, DisplayRow } from "../../../src/payment/functions.ts";
import { isWhole } from "../agreed.ts";
import type { Desk } from "../desk.ts";
import { part } from "../store.ts";

/** What a company answers for a code. */
export interface Found {
  bills: Bill[];
  information: DisplayRow[];
}

export const row = (displayName: string, displayValue: string, columnName?: string, orderNo?: string): DisplayRow => ({
  displayName,
  displayValue,
  columnName,
  displayType: "VA",
  orderNo,
});

/** What a customer has been told for a code. */
export interface Inquiry {
  providerCode: string;
  code: string;
  bills: Bill[];
}

/** The latest first. */
const inquiries = part<Inquiry[]>(() => []);

/** Keeps what is being told, and gives the bills. */
export function tellBills({ store, header }: Desk, code: string, bills: Bill[]): Bill[] {
  inquiries(store).unshift({ providerCode: header.providerCode, code, bills });
  return bills;
}

/** The latest that these bills come from. They come back whole, with all that only the company reads; one field may be `filled`. */
export const inquiryOf = ({ store, header }: Desk, paid: Bill[], ...filled: (keyof Bill)[]): Inquiry | undefined =>
  inquiries(store).find(
    ({ providerCode, bills }) =>
      providerCode === header.providerCode && paid.every((bill) => bills.some((one) => isWhole(bill, one, ...filled))),
  );

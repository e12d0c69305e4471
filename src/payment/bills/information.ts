import { toArray } from "../../core/values.ts";
import { amountField, writeValue } from "../../screen/fields/fields.ts";
import { makeTableRows, type Row } from "../../screen/tableRows.ts";
import type { BillResult, Flow } from "../flow.ts";
import type { BankRow } from "../functions.ts";
import { sortByOrderNo } from "../query/attributes.ts";
import { pageElement } from "../query/queryPage.ts";
import { showChoiceTotal } from "./choice.ts";

/** Returns the provider's rows about the customer and, if there is only one bill, about that bill. */
export function informationRows({ bills, information }: BillResult): Row[] {
  const billRows = bills.length === 1 ? toArray(bills[0]?.billAttributes) : [];
  return [...sortByOrderNo(information), ...billRows].map(makeTableRow);
}

/** Copies a row from the bank into a `Row`: the same texts under other field names. `makeTable` and `makeTableRows` write it as HTML. */
export const makeTableRow = (row: BankRow): Row => ({
  label: row.displayName,
  value: row.displayValue,
  type: row.displayType,
  style: row.displayStyleMobile,
  desc: row.description,
});

/** Shows rows about the customer above the bills. If there are amount fields among them, the total changes as the customer types. */
export function showCustomerInfo(flow: Flow, rows: Row[]): void {
  const table = pageElement(flow, "customerInfo");
  writeValue(table, makeTableRows(rows));
  if (!table) return;
  for (const field of table.querySelectorAll("input")) amountField(field);
  showChoiceTotal(flow);
  table.oninput = () => showChoiceTotal(flow);
}

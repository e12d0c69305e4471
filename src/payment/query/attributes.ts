import type { Visit } from "../../backend/visit.ts";
import { toArray } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import type { Attribute, Bill } from "../functions.ts";

/** Asks the bank for a provider's form fields and confirmation rows. If there are none, tells the customer and doesn't run `done`. */
export function fetchAttributes(
  visit: Visit,
  { categoryCode, providerCode }: { categoryCode: string; providerCode: string },
  done: (attributes: Attribute[]) => void,
): void {
  visit.ask(
    "getListAttrBillInfo",
    { header: { categoryCode, providerCode } },
    {
      topic: "bills",
      done({ attrBillInfoList }) {
        const attributes = toArray(attrBillInfoList);
        if (!attributes.length) return popUp(getText("attr.nullAttribus"));
        done(sortByOrderNo(attributes));
      },
    },
  );
}

/** Returns the rows sorted by `orderNo` as a number: 9 before 10. */
export const sortByOrderNo = <T extends { orderNo?: number | string }>(rows: T[]): T[] =>
  [...rows].sort((a, b) => (Number(a.orderNo) || 0) - (Number(b.orderNo) || 0));

/** Returns the field of a bill with this name. An attribute's `columnName` may name any field of the bank's record. */
export const valueOfColumn = (bill: Bill | undefined, column = ""): unknown =>
  (bill as Record<string, unknown> | undefined)?.[column];

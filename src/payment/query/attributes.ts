import type { Visit } from "../../backend/visit.ts";
import { toArrayObject } from "../../core/values.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";
import type { Attribute, Bill } from "../functions.ts";

/** Which rows and inputs a provider asks for, in its order. Without any the caller isn't called back. */
export function getTextAttributes(
  visit: Visit,
  { categoryCode, providerCode }: { categoryCode: string; providerCode: string },
  done: (attributes: Attribute[]) => void,
): void {
  visit.ask(
    "getListAttrBillInfo",
    { header: { categoryCode, providerCode } },
    {
      about: "bills",
      done({ attrBillInfoList }) {
        const attributes = toArrayObject(attrBillInfoList);
        if (!attributes.length) return popUp(getText("attr.nullAttribus"));
        done(inOrder(attributes));
      },
    },
  );
}

/** Rows as their numbers say: 9 before 10. */
export const inOrder = <T extends { orderNo?: number | string }>(rows: T[]): T[] =>
  [...rows].sort((a, b) => (Number(a.orderNo) || 0) - (Number(b.orderNo) || 0));

/** A provider's attributes may name any column of a bill. */
export const columnOf = (bill: Bill | undefined, column = ""): unknown => (bill as Record<string, unknown> | undefined)?.[column];

import type { Visit } from "../../backend/visit.ts";
import { askCustomerFile } from "../../customer/file.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";

/** Goes on with the number of the customer's file at the bank. Whoever has none is told. */
export function withCustomerFile(
  visit: Visit,
  header: { categoryCode: string; productCode: string },
  done: (cifNo: string) => void,
): void {
  askCustomerFile(visit, { header }, ({ cifExist, cifNo = "", resultDesc }) => {
    if (String(cifExist) === "true") done(cifNo);
    else popUp(resultDesc || getText("common.findNearly"));
  });
}

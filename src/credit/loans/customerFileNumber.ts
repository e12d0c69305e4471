import type { Visit } from "../../backend/visit.ts";
import { askCustomerFile } from "../../customer/file.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";

/** Asks the bank for the number of the customer's file and runs `done` with it. A customer without a file is told. */
export function askCustomerFileNumber(
  visit: Visit,
  header: { categoryCode: string; productCode: string },
  done: (cifNo: string) => void,
): void {
  askCustomerFile(visit, { header }, ({ cifExist, cifNo = "", resultDesc }) => {
    if (String(cifExist) === "true") done(cifNo);
    else popUp(resultDesc || getText("common.findNearly"));
  });
}

import type { Visit } from "../../backend/visit.ts";
import { fetchCustomerFile } from "../../customer/customerFile.ts";
import { popUp } from "../../screen/layers/dialogs.ts";
import { getText } from "../../texts/texts.ts";

/** Asks the bank for the number of the customer file. A customer without one gets a message, and `done` doesn't run. */
export function fetchCustomerFileNumber(
  visit: Visit,
  header: { categoryCode: string; productCode: string },
  done: (cifNo: string) => void,
): void {
  fetchCustomerFile(visit, { header }, ({ cifExist, cifNo = "", resultDesc }) => {
    if (String(cifExist) === "true") done(cifNo);
    else popUp(resultDesc || getText("common.findNearly"));
  });
}

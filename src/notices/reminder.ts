import { askOutsideVisit } from "../backend/visit.ts";
import { BILLERS, CATEGORYCODE, DIALOG_MODE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import type { Service, ServiceOptions } from "../core/service.ts";
import { ownValue, toArray } from "../core/values.ts";
import { openCardRepayment, openNativeScreen } from "../native/screens.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import { openPublishedScreen } from "./otherScreens.ts";

/** The bank's reminder of a bill or an automatic payment. */
export interface Reminder {
  /** "BEFORE" the payment is due, "IN_TIME" or "AFTER". */
  period?: unknown;
  /** "ENOUGH" if the wallet covers the payment, or "NOT_ENOUGH". */
  balanceStatus?: unknown;
}

/** Returns what a reminder's button is for, if it needs one: "deposit" to top up the wallet, "act" to pay or see the payment. */
export function reminderStep({ period, balanceStatus }: Reminder): "deposit" | "act" | undefined {
  const isDue = period === "IN_TIME" || period === "AFTER";
  if (balanceStatus === "NOT_ENOUGH" && (isDue || period === "BEFORE")) return "deposit";
  if (balanceStatus === "ENOUGH" && isDue) return "act";
}

/** Opens a bill's form with `customerCode` filled in. For a credit card, or if a code is missing, opens a screen of native's instead. */
export function openRemindedBill(billProviderCode?: string, customerCode?: string): void {
  if (!billProviderCode || !customerCode) {
    log("Thông tin thanh toán không chính xác");
    return openNativeScreen({ categoryCode: "D_PAY_BILL" });
  }
  if (billProviderCode === "PAY_MASTER_CREDIT_CARD")
    return openCardRepayment({ categoryCode: "D_MY_CARD", cardNumber: customerCode });
  askOutsideVisit(
    "findProductCategoryCode",
    { productCode: billProviderCode },
    {
      done({ categoryCode = "", categoryName = "", uiType = "" }) {
        const open = (provider: ServiceOptions) => {
          const service: Service = { categoryCode, categoryName, uiType };
          openPublishedScreen("RouteHelper.redirect", [service, { paymentCode: customerCode, ...provider }]);
        };
        // The page for flats finds the provider in its own list
        if (categoryCode === CATEGORYCODE.FLATS) return open({ providerCode: billProviderCode });
        askOutsideVisit(
          "getListProvider",
          { header: { categoryCode } },
          {
            done({ providerList }) {
              const providers = toArray(providerList);
              if (providers.length === 0) return popUp(getText("p.providerNull"));
              const found = providers.filter(({ providerCode }) => providerCode === billProviderCode).at(-1);
              const { providerCode = "", providerName = "", billType = "" } = found ?? {};
              const reminded = { providerCode, providerName, billType };
              const other = uiType && found?.uiType === uiType && providers.find((provider) => !provider.uiType);
              if (!other) return open(reminded);
              // This provider has a page of its own. If the customer changes the provider there, the usual page has to open
              askOutsideVisit(
                "findProductCategoryCode",
                { productCode: other.providerCode ?? "" },
                {
                  dialog: DIALOG_MODE.HIDDEN,
                  failed: () => open(reminded),
                  interrupted: () => open(reminded),
                  done: ({ uiType: page }) => open({ ...found, ...reminded, ...(ownValue(BILLERS, page) && { listedBy: page }) }),
                },
              );
            },
          },
        );
      },
    },
  );
}

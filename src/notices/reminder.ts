import { askOutsideVisit } from "../backend/visit.ts";
import { BILLERS, CATEGORYCODE, DIALOG_MODE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import type { Service, ServiceOptions } from "../core/service.ts";
import { ownValue, toArrayObject } from "../core/values.ts";
import { callScreenNative, payCreditCard } from "../native/screens.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import { openScreen } from "./otherScreens.ts";

/** What the bank says when it reminds a customer of a bill or a standing order. */
export interface Reminder {
  /** "BEFORE" the payment is due, "IN_TIME" or "AFTER". */
  period?: unknown;
  /** "ENOUGH" if the wallet covers the payment, or "NOT_ENOUGH". */
  balanceStatus?: unknown;
}

/**
 * Returns what a reminder offers the customer: "deposit" to top up the wallet, or "act" to pay the bill or see the order. Undefined when
 * they need do nothing.
 */
export function reminderStep({ period, balanceStatus }: Reminder): "deposit" | "act" | undefined {
  const isDue = period === "IN_TIME" || period === "AFTER";
  if (balanceStatus === "NOT_ENOUGH" && (isDue || period === "BEFORE")) return "deposit";
  if (balanceStatus === "ENOUGH" && isDue) return "act";
}

/**
 * Opens the payment of a reminded bill with the customer's code, `inputValue`, filled in. `productCode` is also the provider's code. A
 * credit card is repaid on native's own screen, and without a code native's screen for bills opens.
 */
export function openRemindedBill(productCode?: string, inputValue?: string): void {
  if (!productCode || !inputValue) {
    log("Thông tin thanh toán không chính xác");
    return callScreenNative({ categoryCode: "D_PAY_BILL" });
  }
  if (productCode === "PAY_MASTER_CREDIT_CARD") return payCreditCard({ categoryCode: "D_MY_CARD", cardNumber: inputValue });
  askOutsideVisit(
    "findProductCategoryCode",
    { productCode },
    {
      done({ categoryCode = "", categoryName = "", uiType = "" }) {
        const open = (provider: ServiceOptions) => {
          const service: Service = { categoryCode, categoryName, uiType };
          openScreen("RouteHelper.redirect", [service, { paymentCode: inputValue, ...provider }]);
        };
        // The operators of flats have a list of their own, in which their page finds this one
        if (categoryCode === CATEGORYCODE.FLATS) return open({ providerCode: productCode });
        askOutsideVisit(
          "getListProvider",
          { header: { categoryCode } },
          {
            done({ providerList }) {
              const providers = toArrayObject(providerList);
              if (providers.length === 0) return popUp(getText("p.providerNull"));
              const found = providers.filter(({ providerCode }) => providerCode === productCode).at(-1);
              const { providerCode = "", providerName = "", billType = "" } = found ?? {};
              const reminded = { providerCode, providerName, billType };
              const other = uiType && found?.uiType === uiType && providers.find((one) => !one.uiType);
              if (!other) return open(reminded);
              // This provider has a page of its own. A customer who changes to another provider there needs the page of the others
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

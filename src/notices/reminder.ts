import { askOutsideVisit } from "../backend/visit.ts";
import { BILLERS, CATEGORYCODE, DIALOG_MODE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import type { RouteEntry, RouteOptions } from "../core/service.ts";
import { entryOf, toArrayObject } from "../core/values.ts";
import { callScreenNative, payCreditCard } from "../native/screens.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { getText } from "../texts/texts.ts";
import { openScreen } from "./otherScreens.ts";

/** A bill that is due, or a payment by standing order. */
export interface Reminder {
  /** "BEFORE" it is due, "IN_TIME" or "AFTER". */
  period?: unknown;
  /** Whether the wallet holds "ENOUGH" for it, or "NOT_ENOUGH". */
  balanceStatus?: unknown;
}

/** What the customer can do about it: fill the wallet, or whatever it is about. Often nothing. */
export function nextStep({ period, balanceStatus }: Reminder): "deposit" | "act" | undefined {
  const isDue = period === "IN_TIME" || period === "AFTER";
  if (balanceStatus === "NOT_ENOUGH" && (isDue || period === "BEFORE")) return "deposit";
  if (balanceStatus === "ENOUGH" && isDue) return "act";
}

/**
 * Opens the biller of a reminded bill with the customer's code filled in. The product is also the provider's code. A credit card is
 * repaid on native's own screen.
 */
export function goToPaymentFeature(productCode?: string, inputValue?: string): void {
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
        const open = (provider: RouteOptions, page = uiType) => {
          const entry: RouteEntry = { categoryCode, categoryName, uiType: page };
          openScreen("RouteHelper.redirect", [entry, { paymentCode: inputValue, ...provider }]);
        };
        // The bank lists their operators elsewhere, where their own page looks for this one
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
              // From its own page the customer may go on to one that is paid where the service's others are
              askOutsideVisit(
                "findProductCategoryCode",
                { productCode: other.providerCode ?? "" },
                {
                  dialog: DIALOG_MODE.HIDDEN,
                  failed: () => open(reminded),
                  done: ({ uiType: page }) => open(reminded, entryOf(BILLERS, page) && page),
                },
              );
            },
          },
        );
      },
    },
  );
}

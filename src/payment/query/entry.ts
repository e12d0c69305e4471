import type { RouteEntry, RouteOptions } from "../../core/service.ts";
import { choosePaymentSource } from "../../funds/paymentSource.ts";
import type { MobileConfigEntry } from "../../native/plugins.ts";
import { setTitle } from "../../screen/pages/header.ts";
import { changePageMobile } from "../../screen/pages/navigation.ts";
import { bindEvent } from "../../screen/taps/taps.ts";
import type { PageFlow, PageProvider } from "../flow.ts";
import { addNoteToProvider, showChooser } from "./provider.ts";
import { askForCode, codeInput, discardResult, showProvider } from "./queryPage.ts";

/** Fills the query page for the service that was picked, and shows it. */
export function openQueryPage(flow: PageFlow, entry: RouteEntry, options?: RouteOptions): void {
  const { biller } = flow;
  choosePaymentSource(flow.visit, biller.page, flow.categoryCode, options);
  discardResult(flow);
  showProvider(flow, options && givenProvider(flow, options));
  addNoteToProvider(flow, options?.note);
  if (options) showChooser(flow, true);
  askForCode(flow, options ?? {});
  const input = codeInput(flow);
  if (input) input.value = (biller.takesCode && options?.paymentCode) || "";
  bindEvent(input, "change", () => discardResult(flow));

  const show = () => {
    const title = entry.title || entry.categoryName || options?.providerName || biller.title;
    if (title) setTitle(biller.page, title);
    changePageMobile(biller.page);
  };
  if (biller.open) biller.open(flow, show);
  else show();
}

/** A provider that the customer had no need to pick is saved without a name: the back end knows it by its code. */
export function givenProvider(flow: PageFlow, options: RouteOptions): PageProvider {
  const isKnown = options.providerCode && options.providerName;
  return {
    providerCode: (isKnown && options.providerCode) || "",
    providerName: "",
    label: (isKnown && options.providerName) || "",
    icon: options.icon,
    addFavourite: options.addFavourite,
    billType: flow.biller.hasBillTypes ? (options.billType ?? "") : "",
    mobileConfig: flow.biller.hasMinimum ? (options.mobileConfig as MobileConfigEntry | undefined) : undefined,
  };
}

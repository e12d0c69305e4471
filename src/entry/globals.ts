import { publish } from "../core/names.ts";
import { openOTPLinvarPage, openOTPSMSPage } from "../otpPages/otpPages.ts";
import { paymentNames } from "../payment/names.ts";
import {
  backPage,
  changePageMobile,
  clearPageHistory,
  loadHome,
  onBackPressed,
  openSearchPage,
  openStaticPage,
  switchToNative,
} from "../screen/pages/navigation.ts";
import { clearDataApp, loginOrLogout, userLoginPreSuccess } from "../session/session.ts";
import { UiType } from "./catalogue.ts";
import { changeCurrentLanguage } from "./language.ts";
import * as objects from "./objects.ts";
import { RouteHelper } from "./routeEntries.ts";
import { updateSystemCode } from "./startUp.ts";

/** The names that native and the markup of the pages may call. */
export function publishNames(): void {
  publish({
    changeCurrentLanguage,
    updateSystemCode,
    userLoginPreSuccess,
    loginOrLogout,
    clearDataApp,
    backFunc: backPage,
    loadHome,
    onBackPressed,
    switchToNative,
    openSearchPage,
    clearPageHistory,
    openStaticPage,
    changePageMobile,
    openOTPSMSPage,
    openOTPLinvarPage,
    RouteHelper,
    UiType,
    ...objects,
    ...paymentNames(),
  });
}

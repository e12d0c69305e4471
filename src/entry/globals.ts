import { openManualHybrid } from "../backend/manual.ts";
import { publish } from "../core/names.ts";
import { gotoRegister, sharePages, shareTransSuccess } from "../native/plugins.ts";
import { paymentNames } from "../payment/names.ts";
import { clearText } from "../screen/fields.ts";
import { openAlert, openManual } from "../screen/header.ts";
import { openMapNative } from "../screen/links.ts";
import {
  backPage,
  changePageMobile,
  clearPageHistory,
  gotoSettingsPage,
  loadHome,
  onBackPressed,
  openSearchPage,
  openStaticPage,
  switchToNative,
} from "../screen/navigation.ts";
import { clearDataApp, loginOrLogout, userLoginPreSuccess } from "../session/session.ts";
import { UiType } from "./catalogue.ts";
import { changeCurrentLanguage } from "./language.ts";
import { RouteHelper } from "./routeEntries.ts";
import { updateSystemCode } from "./startUp.ts";

/** The names that native and the markup of the pages may call. Code inside imports what it needs. */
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
    RouteHelper,
    UIHeader: { backPage, openManual, openManualHybrid, openAlert },
    Plugins: { gotoSettingsPage, gotoRegister, shareTransSuccess, sharePages },
    AppUtil: { clearText, openMapNative },
    UiType,
    ...paymentNames(),
  });
}

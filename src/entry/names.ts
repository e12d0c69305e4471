import { gotoRegister, sharePages, shareTransSuccess } from "../native/screens.ts";
import { updateSystemCode } from "../native/systemCode.ts";
import { clearText } from "../screen/fields/fields.ts";
import { openManual } from "../screen/pages/header.ts";
import * as navigation from "../screen/pages/navigation.ts";
import { openMapNative } from "../screen/taps/links.ts";
import { clearDataApp, loginOrLogout, userLoginPreSuccess } from "../session/session.ts";
import { changeCurrentLanguage } from "./language.ts";
import { RouteHelper } from "./screens.ts";

/**
 * What native and the markup of the pages call, by the names that they know. The names are a contract: they stay when a function
 * behind one gets a better name. Code inside imports the function that it needs. For what the features offer, see features.ts.
 */
export const names = {
  changeCurrentLanguage,
  updateSystemCode,
  userLoginPreSuccess,
  loginOrLogout,
  clearDataApp,
  backFunc: navigation.backPage,
  loadHome: navigation.loadHome,
  changePageMobile: navigation.changePageMobile,
  onBackPressed: navigation.onBackPressed,
  switchToNative: navigation.switchToNative,
  openSearchPage: navigation.openSearchPage,
  openStaticPage: navigation.openStaticPage,
  clearPageHistory: navigation.forgetPages,

  RouteHelper,
  UIHeader: { backPage: navigation.backPage, openManual },
  Plugins: { gotoSettingsPage: navigation.gotoSettingsPage, gotoRegister, shareTransSuccess, sharePages },
  AppUtil: { clearText, openMapNative },
};

import { gotoRegister, openSearchPage, sharePages, shareTransSuccess } from "../native/screens.ts";
import { updateSystemCode } from "../native/systemCode.ts";
import { clearText } from "../screen/fields/fields.ts";
import { backPage, onBackPressed } from "../screen/pages/back.ts";
import { openManual } from "../screen/pages/header.ts";
import { forgetPages } from "../screen/pages/history.ts";
import { gotoSettingsPage, loadHome, returnToNative } from "../screen/pages/home.ts";
import { openStaticPage } from "../screen/pages/staticPages.ts";
import { openMapNative } from "../screen/taps/links.ts";
import { clearDataApp, loginOrLogout, userLoginPreSuccess } from "../session/session.ts";
import { changePageMobile } from "./changePageMobile.ts";
import { changeCurrentLanguage } from "./language.ts";
import { RouteHelper } from "./screens.ts";
import { changeTextSize } from "./textSize.ts";

/**
 * What native and the markup of the pages call, by the names that they know. The names are a contract: they stay when a function
 * behind one gets a better name. Code inside imports the function that it needs. For what the features offer, see features.ts.
 */
export const names = {
  changeCurrentLanguage,
  changeTextSize,
  updateSystemCode,
  userLoginPreSuccess,
  loginOrLogout,
  clearDataApp,
  backFunc: backPage,
  loadHome,
  changePageMobile,
  onBackPressed,
  switchToNative: returnToNative,
  openSearchPage,
  openStaticPage,
  clearPageHistory: forgetPages,

  RouteHelper,
  UIHeader: { backPage, openManual },
  Plugins: { gotoSettingsPage, gotoRegister, shareTransSuccess, sharePages },
  AppUtil: { clearText, openMapNative },
};

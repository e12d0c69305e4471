import { gotoRegister, openSearchPage, sharePages, shareTransSuccess } from "../native/screens.ts";
import { updateSystemCode } from "../native/systemCode.ts";
import { clearText } from "../screen/fields/fields.ts";
import { backPage, onBackPressed } from "../screen/pages/back.ts";
import { openServiceGuide } from "../screen/pages/header.ts";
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
 * The functions that native and the HTML of the pages call by name. Never change a key: it is agreed with native. The function behind it
 * may be renamed. Code in the app imports functions instead. The names of the features are listed in features.ts.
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
  UIHeader: { backPage, openManual: openServiceGuide },
  Plugins: { gotoSettingsPage, gotoRegister, shareTransSuccess, sharePages },
  AppUtil: { clearText, openMapNative },
};

import { openServiceSearch, openSignUp, sharePage, shareReceipt } from "../native/screens.ts";
import { setSystemCode } from "../native/systemCode.ts";
import { clearText } from "../screen/fields/fields.ts";
import { goBack, onBackKeyOrExit } from "../screen/pages/back.ts";
import { openServiceGuide } from "../screen/pages/header.ts";
import { clearHistory } from "../screen/pages/history.ts";
import { openHome, openNativeSettings, returnToNative } from "../screen/pages/home.ts";
import { openStaticPage } from "../screen/pages/staticPages.ts";
import { openBranchMap } from "../screen/taps/links.ts";
import { forgetSession, signInOrOut, startSession } from "../session/session.ts";
import { changeCurrentLanguage } from "./language.ts";
import { openPageById } from "./openPageById.ts";
import { RouteHelper } from "./screens.ts";
import { changeTextSize } from "./textSize.ts";

/** The functions that native and `fn-click` in the HTML call by name. Never change a key. All other code imports the functions. */
export const names = {
  changeCurrentLanguage,
  changeTextSize,
  updateSystemCode: setSystemCode,
  userLoginPreSuccess: startSession,
  loginOrLogout: signInOrOut,
  clearDataApp: forgetSession,
  backFunc: goBack,
  loadHome: openHome,
  changePageMobile: openPageById,
  onBackPressed: onBackKeyOrExit,
  switchToNative: returnToNative,
  openSearchPage: openServiceSearch,
  openStaticPage,
  clearPageHistory: clearHistory,

  RouteHelper,
  UIHeader: { backPage: goBack, openManual: openServiceGuide },
  Plugins: {
    gotoSettingsPage: openNativeSettings,
    gotoRegister: openSignUp,
    shareTransSuccess: shareReceipt,
    sharePages: sharePage,
  },
  AppUtil: { clearText, openMapNative: openBranchMap },
};

import { updateSystemCode } from "../backend/requestHeader.ts";
import { openManualHybrid } from "../guide/panel.ts";
import { openOTPLinvarPage, openOTPSMSPage } from "../otpPages/otpPages.ts";
import { alignRows } from "../screen/alignRows.ts";
import * as header from "../screen/pages/header.ts";
import * as navigation from "../screen/pages/navigation.ts";
import { checkLogout, clearDataApp, loginOrLogout, userLoginPreSuccess } from "../session/session.ts";
import * as texts from "../texts/texts.ts";
import { UiType } from "./catalogue.ts";
import { changeCurrentLanguage } from "./language.ts";
import { App } from "./objects/app.ts";
import { AppUtil } from "./objects/appUtil.ts";
import { ClientService, TransactionService, ZelvoService } from "./objects/bank.ts";
import { BrowserView, DeviceHelper, NativeDevice, PhotoViewer, Plugins } from "./objects/phone.ts";
import { RouteHelper } from "./screens.ts";

/**
 * What native, the markup of the pages and other modules may call, by the names that they know. The names are a contract: they
 * stay when a function behind one gets a better name. Code inside imports the function that it needs. For what the features
 * offer, see features.ts.
 */
export const names = {
  changeCurrentLanguage,
  updateSystemCode,
  userLoginPreSuccess,
  loginOrLogout,
  clearDataApp,
  openOTPSMSPage,
  openOTPLinvarPage,
  backFunc: navigation.backPage,
  loadHome: navigation.loadHome,
  changePageMobile: navigation.changePageMobile,
  onBackPressed: navigation.onBackPressed,
  switchToNative: navigation.switchToNative,
  openSearchPage: navigation.openSearchPage,
  openStaticPage: navigation.openStaticPage,
  clearPageHistory: navigation.forgetPages,

  RouteHelper,
  UiType,
  AppUtil,
  App,
  Plugins,
  DeviceHelper,
  NativeDevice,
  PhotoViewer,
  BrowserView,
  ClientService,
  ZelvoService,
  TransactionService,
  UIHeader: {
    backPage: navigation.backPage,
    openManualHybrid,
    setTitle: header.setTitle,
    clearTitle: header.clearTitle,
    openAlert: header.openAlert,
    openManual: header.openManual,
  },
  i18n: {
    getText: texts.findText,
    init: texts.init,
    getPath: texts.getPath,
    getCurrentLanguage: texts.getCurrentLanguage,
    setDefaultLanguage: texts.setDefaultLanguage,
    loadLocalizationFromFile: texts.loadLocalizationFromFile,
    loadMessagesScriptFile: texts.loadMessagesScriptFile,
    replaceElementsText: texts.replaceElementsText,
    replaceInline: texts.replaceInline,
  },
  ActionController: { checkLogout },
  AlignTool: { autoAlignment: alignRows },
};

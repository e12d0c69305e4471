import { safe } from "../core/markup.ts";
import { callNamed } from "../core/names.ts";
import type { Ref } from "../screen/elements.ts";
import { setTitle } from "../screen/pages/header.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { replaceElementsText, replaceInline } from "../texts/pageTexts.ts";
import * as texts from "../texts/texts.ts";
import { alignRows } from "./alignRows.ts";
import { App } from "./app/app.ts";
import { AppUtil } from "./appUtil/appUtil.ts";
import { ClientService, TransactionService, ZelvoService } from "./bank/services.ts";
import { UiType } from "./catalogue.ts";
import * as codes from "./codes.ts";
import * as appDatabase from "./database/appDatabase.ts";
import * as CacheDatabase from "./database/cacheDatabase.ts";
import { openManualHybrid } from "./guidePanel.ts";
import { loadMessagesScriptFile, setLanguage } from "./messages.ts";
import * as bankService from "./notices/bankService.ts";
import * as counts from "./notices/counts.ts";
import * as luckyMoney from "./notices/luckyMoney.ts";
import { encryptNewPIN, openOTPLinvarPage, openOTPSMSPage, openOTPTokoraPage } from "./otpPages/otpPages.ts";
import { BrowserView, DeviceHelper, NativeDevice, PhotoViewer, Plugins, switchToHybrid } from "./phone.ts";
import { AppSession } from "./session.ts";
import { startSpareMarks } from "./spareMarks.ts";

// Modules that call these functions may also have views of their own
startSpareMarks();

/**
 * The functions that only modules beside this app may call, by name. The app, native and views don't need them: what those call of the same
 * objects is in entry/names.ts.
 */
export const names = {
  openOTPSMSPage,
  openOTPLinvarPage,
  openOTPTokoraPage,
  encryptNewPIN,
  switchToHybrid,
  setLanguage,
  AppSession,
  ...codes,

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
  UiType,
  appDatabase,
  CacheDatabase,
  alertSticky: counts,
  NotiBankService: bankService,
  NotiGift: luckyMoney,
  UIHeader: {
    setTitle,
    clearTitle: (page: Ref) => setTitle(page, safe``),
    openAlert: () => callNamed("alertSticky.listAlerts"),
    openManualHybrid,
  },
  i18n: {
    getText: texts.findText,
    init: texts.init,
    getPath: texts.getPath,
    getCurrentLanguage: texts.getCurrentLanguage,
    setDefaultLanguage: texts.setDefaultLanguage,
    loadLocalizationFromFile: texts.loadLocalizationFromFile,
    loadMessagesScriptFile,
    replaceElementsText,
    replaceInline,
  },
  ActionController: { checkLogout: signOutIfSessionEnded },
  AlignTool: { autoAlignment: alignRows },
};

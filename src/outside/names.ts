/*
 * Gathers the functions that modules beside the app call into one record, whose keys and nested
 * keys are the names those callers use. Whole modules stand under keys such as `alertSticky` and
 * `NotiBankService`, and `codes` is spread in, so renaming an export there also changes what
 * callers must write. Where an export of `codes` shares a key, it replaces an entry above the
 * spread and gives way to one below it. Loading the module also has an effect: it runs
 * `startModuleViews` once, which prepares the pages already there and listens for later ones.
 */
import { safe } from "../core/markup.ts";
import { callByName } from "../core/names.ts";
import type { SelectorOrElement } from "../screen/elements.ts";
import { setTitle } from "../screen/pages/header.ts";
import { signOutIfSessionEnded } from "../session/session.ts";
import { insertTexts, translateElements } from "../texts/pageTexts.ts";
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
import { startModuleViews } from "./moduleViews.ts";
import * as bankService from "./notices/bankService.ts";
import * as counts from "./notices/counts.ts";
import * as luckyMoney from "./notices/luckyMoney.ts";
import { encryptNewPIN, openOTPLinvarPage, openOTPSMSPage, openOTPTokoraPage } from "./otpPages/otpPages.ts";
import { BrowserView, DeviceHelper, NativeDevice, PhotoViewer, Plugins, switchToHybrid } from "./phone.ts";
import { AppSession } from "./session.ts";

// The modules that call these functions may have views of their own
startModuleViews();

/** The functions that only modules beside this app call, by name. entry/names.ts has those that the app, native and views call. */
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
    // Goes through the same `setTitle` with markup that has no content, so setting and clearing
    // act on the same title.
    clearTitle: (page: SelectorOrElement) => setTitle(page, safe``),
    // The dotted name is handed over at the moment of the call, so building this record looks
    // nothing up.
    openAlert: () => callByName("alertSticky.listAlerts"),
    openManualHybrid,
  },
  i18n: {
    getText: texts.findText,
    init: texts.resetTexts,
    getPath: texts.textFilePath,
    getCurrentLanguage: texts.askNativeForLanguage,
    setDefaultLanguage: texts.storeLanguage,
    loadLocalizationFromFile: texts.loadStartTexts,
    loadMessagesScriptFile,
    replaceElementsText: translateElements,
    replaceInline: insertTexts,
  },
  ActionController: { checkLogout: signOutIfSessionEnded },
  AlignTool: { autoAlignment: alignRows },
};

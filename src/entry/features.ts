import { BILLERS } from "../core/constants.ts";

/**
 * A group of functions that native, `fn-click` and remembered calls may call by name. Its code is loaded at the first call, or earlier
 * while the phone is idle.
 */
export interface Feature {
  /** The names that the feature publishes: objects, and a few functions. */
  objects: readonly string[];
  load(): Promise<{ names: Record<string, unknown> }>;
  /**
   * Calls that count wherever the customer is, such as a sign-in or a push: true for all of the feature, or the names of some. All other
   * calls open a screen, and are dropped if the customer has gone elsewhere while the code was loading.
   */
  countsAnywhere?: true | readonly string[];
  /** The code isn't loaded ahead, and not at all for a call that another feature's code answers. For names without a known caller. */
  onlyWhenCalled?: true;
}

/** What every service needs. */
export const APP: Feature = {
  objects: [
    ...["RouteHelper", "UIHeader", "AppUtil", "Plugins", "backFunc", "onBackPressed", "clearPageHistory"],
    ...["userLoginPreSuccess", "loginOrLogout", "clearDataApp", "changeCurrentLanguage", "updateSystemCode"],
    ...["changeTextSize", "loadHome", "changePageMobile", "openStaticPage", "openSearchPage", "switchToNative"],
  ],
  load: () => import("./names.ts"),
  countsAnywhere: true,
};

/** All services that are offered. They are loaded ahead in this order. */
export const FEATURES: Feature[] = [
  { objects: ["SourceAmount"], load: () => import("../funds/names.ts") },
  { objects: ["Verify", ...new Set(Object.values(BILLERS))], load: () => import("../payment/names.ts") },
  {
    objects: ["AuthenAccount", "PassSetting", "SendOpinion", "ShareObj"],
    load: () => import("../settings/names.ts"),
  },
  {
    objects: ["SavingsOBJ", "QuerySavings", "RedeemSavings", "AddTopUp", "QueryHistory", "ChangePartial"],
    load: () => import("../savings/names.ts"),
  },
  {
    objects: [
      "LoanInfo",
      "OverDraftInfo",
      "ListAccountLoanVsOvd",
      "QueryLoan",
      "CreateLoan",
      "TranferStatement",
      "QueryOverDraftObj",
      "TranferOverDraft",
      "WithdrawOverDraftObj",
    ],
    load: () => import("../credit/names.ts"),
  },
  { objects: ["AccStatement", "QueryAvaiable"], load: () => import("../accounts/names.ts") },
  { objects: ["GamePurchaseObj", "GiftOBJ", "TranferInsurrance", "Merchant"], load: () => import("../wallet/names.ts") },
  {
    objects: [
      ...["alertSticky", "extraFeaturesSticky", "pushNotification", "TransDetailHistory", "NotiGift"],
      ...["RemindPayment", "PromotionOBJ", "compareVersion"],
    ],
    load: () => import("../notices/names.ts"),
    countsAnywhere: ["pushNotification", "compareVersion", "alertSticky.countAlertNews", "alertSticky.updateAlertViewStatus"],
  },
  { objects: ["AutoPaymentCredit", "TransactionBook"], load: () => import("../book/names.ts") },
  { objects: ["UserGuide"], load: () => import("../guide/names.ts") },
  {
    objects: [
      ...["AppUtil", "App", "Plugins", "UIHeader", "i18n", "ActionController", "AlignTool", "UiType"],
      ...["alertSticky", "NotiBankService", "NotiGift"],
      ...["DeviceHelper", "NativeDevice", "PhotoViewer", "BrowserView", "switchToHybrid", "setLanguage"],
      ...["ClientService", "ZelvoService", "TransactionService", "appDatabase", "CacheDatabase", "AppSession"],
      ...["openOTPSMSPage", "openOTPLinvarPage", "openOTPTokoraPage", "encryptNewPIN"],
      ...["getUniqueInfo", "getCustomerStatus", "getAccountStatus", "getGenderName"],
      ...["isVerified", "isCardAccountLink", "isOnlyCardLink"],
    ],
    load: () => import("../outside/names.ts"),
    countsAnywhere: true,
    onlyWhenCalled: true,
  },
];

/**
 * Services that aren't offered yet. They are built and tested, but can be called only if the shell asks for them at the start
 * (`allServices`). The stand-in phone has a box for that.
 */
export const NOT_OFFERED_YET: Feature[] = [
  {
    objects: ["OpenOverDraftObj", "ModifyOverDraftObj", "EvnLoanOpen", "EvnLoanQuery", "EvnLoanPayment", "RegisterLoan"],
    load: () => import("../credit/namesToCome.ts"),
  },
  { objects: ["AuthenAccount"], load: () => import("../settings/namesToCome.ts") },
  { objects: ["Votes"], load: () => import("../voting/names.ts") },
  { objects: ["CifOBJ"], load: () => import("../savings/namesToCome.ts") },
];

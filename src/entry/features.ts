import { BILLERS } from "../core/constants.ts";

/** Functions that native and `fn-click` in the HTML call by name. Their code is loaded while the phone is idle, or at the first call. */
export interface Feature {
  /** The names that the feature publishes: objects, and a few functions. */
  objects: readonly string[];
  load(): Promise<{ names: Record<string, unknown> }>;
  /** Calls that are made even if the customer has gone elsewhere while the code was loading. True means all. Other calls open a screen. */
  runsAnywhere?: true | readonly string[];
  /** The code is loaded only when a function is called that no other feature has. For functions that the app itself never calls. */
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
  runsAnywhere: true,
};

/** All services that are offered. They are preloaded in this order. */
export const FEATURES: Feature[] = [
  { objects: ["SourceAmount"], load: () => import("../funds/names.ts") },
  { objects: ["Verify", ...new Set(Object.values(BILLERS))], load: () => import("../payment/names.ts") },
  { objects: ["AuthenAccount", "PassSetting", "SendOpinion", "ShareObj"], load: () => import("../settings/names.ts") },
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
    runsAnywhere: ["pushNotification", "compareVersion", "alertSticky.countAlertNews", "alertSticky.updateAlertViewStatus"],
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
    runsAnywhere: true,
    onlyWhenCalled: true,
  },
];

/** Services that are built and tested, but can be called only if native asks for them at the start (`StartInfo.allServices`). */
export const NOT_OFFERED_YET: Feature[] = [
  {
    objects: ["OpenOverDraftObj", "ModifyOverDraftObj", "EvnLoanOpen", "EvnLoanQuery", "EvnLoanPayment", "RegisterLoan"],
    load: () => import("../credit/namesToCome.ts"),
  },
  { objects: ["AuthenAccount"], load: () => import("../settings/namesToCome.ts") },
  { objects: ["Votes"], load: () => import("../voting/names.ts") },
  { objects: ["CifOBJ"], load: () => import("../savings/namesToCome.ts") },
];

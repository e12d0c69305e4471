import { BILLERS } from "../core/constants.ts";

/**
 * What native, `fn-click` and remembered calls may reach, by the names that they know. The code behind a name is fetched when it
 * is first called, and ahead of that once the phone has nothing else to do: the start needs none of it.
 */
export interface Feature {
  /** The keys of its table: objects, and a few functions. */
  objects: readonly string[];
  load(): Promise<{ names: Record<string, unknown> }>;
  /**
   * What counts wherever the customer is, such as a sign-in or a push: all that is called here, or these objects and functions.
   * Anything else opens a screen: once the customer has gone elsewhere, a call whose code comes late is dropped.
   */
  countsAnywhere?: true | readonly string[];
  /** Nobody is known to call it: its code is fetched neither ahead nor for a call that other code answers. */
  onlyWhenCalled?: true;
}

/** What every service stands on. */
export const APP: Feature = {
  objects: [
    ...["RouteHelper", "UIHeader", "AppUtil", "Plugins", "backFunc", "onBackPressed", "clearPageHistory"],
    ...["userLoginPreSuccess", "loginOrLogout", "clearDataApp", "changeCurrentLanguage", "updateSystemCode"],
    ...["changeTextSize", "loadHome", "changePageMobile", "openStaticPage", "openSearchPage", "switchToNative"],
  ],
  load: () => import("./names.ts"),
  countsAnywhere: true,
};

/** The first is fetched ahead first. */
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
 * Services that aren't offered yet. They are built and tested like the others, but their names stay unknown unless the shell
 * asks for them when the page starts (`allServices`); on the stand-in phone that is a box to tick.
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

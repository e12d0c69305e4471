/** True in the build for customers, where `log` writes nothing. False in a build with `VITE_LOG=1`. */
export const LIVE: boolean = import.meta.env.PROD && !import.meta.env.VITE_LOG;

export const PARTNERS = {
  /** A page of the bank's shopping site. Without "/buoc-2", all addresses of the site begin with it. */
  shoppingAddress: "https://moravo.example/mua-sam-online/buoc-2",
  /** The phone number of the company that sells the flight insurance and handles its claims. */
  claimPhone: "1900 555 034",
  /** The event whose organisers get the money from paid votes. */
  pageant: "Người đẹp Sông Hồng",
};

export const CONTACT_EMAIL = "hotro@moravo.example";
/** Where the update prompt of a push message leads on Android. */
export const UPDATE_APP_URL_ANDROID = "https://moravo.example/app/android";
/** Where the update prompt of a push message leads on an iPhone. */
export const UPDATE_APP_URL_IOS = "https://moravo.example/app/ios";

/** In ms: how long a request to the bank may take. */
export const REQUEST_TIMEOUT = 180_000;
/** In ms: how long a bill query or the first request of a payment may take, as the bank has to ask the provider. */
export const PROVIDER_TIMEOUT = 200_000;
/** In ms: how long the commit may take in the online shop and for other modules. For all other commits it is `REQUEST_TIMEOUT`. */
export const SHOP_COMMIT_TIMEOUT = 120_000;
/** In seconds: how long an OTP is valid. */
export const DURATION_OTP = 180;

/** Whether the customer sees a dialog when a request fails. With HIDDEN, the caller has to tell them. */
export const DIALOG_MODE = { ALWAYS: 0, HIDDEN: 1 } as const;
/** How the customer confirms a transaction, as the bank writes it. */
export const AUTH_TYPE = { TOKORA: "4", SMS: "2", SMS2: "3", TOKEN: "5" } as const;

// Result codes of the bank. The lists have the type `unknown` so that `includes` takes any value, but they contain only texts.

/** Codes that end the session. The customer has to sign in again. */
export const sessionEndCodes: readonly unknown[] = [
  ...["ZLV-4006", "ZLV-4007", "ZLV-4008", "ZLV-4011", "ZLV-4013", "EWL-4017", "ZLV-9002", "ZLV-9008", "ZLV-9003", "ZLV-9004"],
  ...["ZLV-9016", "ZLV-1003", "ZLV-1007", "ZLV-1008", "ZLV-1009", "ZLV-2013", "ZLV-1010", "ZLV-1011", "ZLV-1012", "ZLV-0084"],
  ...["ZLV-4999", "LOG_OUT"],
];
/** Codes after which the customer may enter the OTP again. */
export const continueTransactionCodes: readonly unknown[] = ["OTP_ISNOTNULL", "OTP_FAIL_INPUT"];
/** Codes that ask the customer to agree before the answer is used. */
export const confirmCodes: readonly unknown[] = ["SAV-0164", "SAV-0165", "CONFIRM_TO_CONTINUE"];
/** Codes that ask the customer to have their identity verified. */
export const identityCheckCodes: readonly unknown[] = ["ZLV-1242"];
/** Codes that end the service and lead to the home screen. Call `leadsHome` to check a code: it knows one more. */
export const goHomeCodes: readonly unknown[] = [
  ...["EWL-4026", "EWL-4027", "EWL-4003", "EWL-4004", "EWL-4005", "EWL-4006", "EWL-4008", "EWL-4009", "EWL-4011", "EWL-4014"],
  ...["EWL-4016", "ZLV-4016", "ZLV-4027", "ZLV-9992", "ZLV-9996", "BNK-13", "BNK-15", "BNK-21", "BNK-24", "GW-9000"],
  ...["CONNECT-1999", "ZLV-9001", "ACCESS_DENIED", "ZLV-9981", "ZLV-5008", "GO_HOME"],
];

/** The types of service. Native passes one with each service that it opens, and `entry/route` opens the screen for it. */
export const UITYPE = {
  ELECTRIC: "UIPayElectric_List",
  POST_PAID: "UIPayPostpaid_List",
  TELECOM: "UIPayTele_List",
  INSURANCE: "UIPayPrudential_List",
  V_CAPITAL: "UIPayVietCapital_List",
  TRANSPORT: "UIPayTransport_List",
  HAUI1: "UIPayHaUI1_List",
  HAUI2: "UIPayHaUI2_List",
  VEZ: "UIPayVEZ_List",
  NEU: "UIPayNEU_List",
  HLAPT: "UIPayHLApt_List",
  OTHERAPT: "UIPayOtherApt_List",
  LOTTERY: "UISouthLottery_List",
  TUITION: "UIPayTuitionFee_List",
  APARTMENT: "UIPayApartment_List",
  ELEC_TUITION: "UIPayElectricTuition_List",
  DAIICHI: "UIPayDaiiChi_List",
  AUTO_PAYMENT: "UIAutoPayment",
  AUTO_PAYMENT_CREDIT: "UIAutoPayment_credit",
  SAVING_REGULAR: "UIBank_SavingsRegular",
  SAVING_INQUERY: "UIBank_SavingsInquery",
  SAVING_REDEEM: "UIBank_SavingsRedeem",
  TOPUP_INQUERY: "UIBank_HistoryInqueryTopup",
  OVERDRAFT_CLOSEOVD: "UIBank_CloseODV",
  OVERDRAFT_TRANFER: "UIBank_TranferODV",
  OVERDRAFT_INQUERY: "UIBank_ODVInquery",
  OVERDRAFT_WITHDRAW: "UIBank_ODVWithdrawToEwalllet",
  OVERDRAFT_MODIFY: "UIBank_ODVLimit",
  OVERDRAFT_OPEN: "UIBank_AccSavings",
  REGISTER_LOAN: "UIBank_MicroLending",
  BANK_BALANCE_INQUERY: "UIBank_BalanceInquery",
  BANK_STATEMENT_ACCOUNT: "UIBank_StatementAccount",
  BANK_LOAN_INFO: "UIBank_LoanInfo",
  BANK_OVD_INFO: "UIBank_OverDraftInfo",
  LOAN_CREATE: "UIBank_OpenLoans",
  LOAN_QUERY: "UIBank_LoansInquery",
  LOAN_TRANFER: "UIBank_LoansTranfer",
  LOAN_REDEEM: "UIBank_LoansRedeem",
  BANK_SAVINGS_PARTIAL_LIST: "UIBank_SavingsOpenPartial",
  BANK_SAVINGS_PARTIAL_MODIFY: "UIBank_SavingsRegModify",
  BANK_SAVINGS_PARTIAL_QUERY: "UIBank_HistoryInqueryTopup",
  AUTHEN_TRANS: "UISetup_SettingTransaction",
  INSURANCE_CLAIM: "UIClaim_Insurance",
  GIFT: "UIGift",
  USER_GUIDE: "UI_IMG_SLIDE",
  OTHER: "UIPayOther_List",
  SHARE: "UIMenuLeft_Share",
} as const;

/** The published names of the billers, by type of service. */
export const BILLERS = {
  [UITYPE.ELECTRIC]: "UIPayElectric",
  [UITYPE.POST_PAID]: "UIPayPostpaid",
  [UITYPE.TELECOM]: "UIPayPostpaid",
  [UITYPE.INSURANCE]: "UIPayPrudential",
  [UITYPE.V_CAPITAL]: "UIPayVietCapital",
  [UITYPE.TRANSPORT]: "UIPayTransport",
  [UITYPE.HAUI1]: "UIPayHAUI1",
  [UITYPE.HAUI2]: "UIPayHAUI2",
  [UITYPE.VEZ]: "UIPayVEZ",
  [UITYPE.NEU]: "UIPayNEU",
  [UITYPE.HLAPT]: "UIPayHLAPart",
  [UITYPE.OTHERAPT]: "UIPayOtherApart",
  [UITYPE.LOTTERY]: "UIPaySouthLottery",
  [UITYPE.TUITION]: "UIPayTuition",
  [UITYPE.ELEC_TUITION]: "UIPayElectricTuition",
  [UITYPE.DAIICHI]: "UIPayDaiiChi",
} as const;

/** The bank's codes for services that share their screens with others. */
export const CATEGORYCODE = { FLATS: "D_PAYBILL_APARTMENT", OVD_CLOSE: "D_OVERDRAFT_CLOSE" } as const;

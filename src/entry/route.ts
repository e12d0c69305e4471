import { readAnswer } from "../core/answer.ts";
import { BILLERS, UITYPE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { callByName } from "../core/names.ts";
import { type Service, type ServiceOptions, setServiceOnScreen } from "../core/service.ts";
import { isNil, ownValue } from "../core/values.ts";
import { isAndroid } from "../native/device.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { endNavigationScope } from "../screen/place/navigation.ts";
import { say } from "../texts/texts.ts";

/** Opens the service that native passes. Native calls this function when the customer has tapped on the service. */
export const openService = withReadService((service, options) => {
  endNavigationScope();
  const passed = withProvider(service, options);
  service.categoryCode ||= service.code;
  if (isAndroid() && service.name) service.title = service.name;
  setServiceOnScreen(service);
  log(JSON.stringify(service));
  log(`UI Type: ${service.uiType}`);

  const category = service.categoryCode;
  if (!category) return showInvalidService();
  if (category.includes("D_OVERDRAFT_")) return openOverdraftService(service, passed);
  const byCategory = ownValue(CATEGORY_SERVICES, category);
  if (byCategory) return callService(byCategory, service);
  openByType(SERVICES, service, passed);
});

/** Opens an overdraft service, for `openService` and for native. */
export const openOverdraftService = withReadService((service, options) => {
  log(JSON.stringify(service));
  log(`UI categoryCode: ${service.categoryCode}`);
  openByType(OVERDRAFT_SERVICES, service, options);
});

/** Opens a savings service, for native. */
export const openSavingsService = withReadService((service, options) => {
  log(JSON.stringify(service));
  log(`UI categoryCode: ${service.categoryCode}`);
  openByType(SAVINGS_SERVICES, service, options);
});

/** Returns a function by which native opens one service. It calls the function that is published under `name`, without native's options. */
export const makeServiceOpener = (name: string) =>
  withReadService((service) => {
    endNavigationScope();
    setServiceOnScreen(service);
    callService(name, service);
  });

/** Wraps a function that opens a service: `readAnswer` reads native's records for it. If native passes no service, the customer is told. */
function withReadService(go: (service: Service, options?: ServiceOptions) => void) {
  return (service?: Service, options?: ServiceOptions): void => {
    const read = readNativeRecord(service);
    if (!read) return showInvalidService();
    go(read, readNativeRecord(options));
  };
}

/** Returns a record of native's in the form of `readAnswer`, or undefined if there is none. An empty record stays as it is. */
export const readNativeRecord = <T extends object>(record?: T): T | undefined =>
  record && !isNil(record) ? readAnswer<T>(record) : undefined;

/** The published names of the functions that open services, by category or by type. */
type Services = Record<string, string>;

const CATEGORY_SERVICES: Services = {
  D_GAME_CARD: "GamePurchaseObj.startPage",
  D_GAME_ACC: "GamePurchaseObj.startPage",
  D_AUTHEN_TRANSACTION: "AuthenAccount.openAuthenPage",
};

const SAVINGS_SERVICES: Services = {
  [UITYPE.SAVING_REGULAR]: "SavingsOBJ.startPage",
  [UITYPE.SAVING_INQUERY]: "QuerySavings.startPage",
  [UITYPE.SAVING_REDEEM]: "RedeemSavings.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_LIST]: "AddTopUp.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_MODIFY]: "ChangePartial.startPage",
};

const SERVICES: Services = {
  ...SAVINGS_SERVICES,
  ...Object.fromEntries(Object.entries(BILLERS).map(([type, name]) => [type, `${name}.openQueryForm`])),
  [UITYPE.AUTO_PAYMENT]: "TransactionBook.startPage",
  [UITYPE.AUTO_PAYMENT_CREDIT]: "AutoPaymentCredit.startPage",
  [UITYPE.REGISTER_LOAN]: "RegisterLoan.openRegisterLoan",
  [UITYPE.BANK_BALANCE_INQUERY]: "QueryAvaiable.startPage",
  [UITYPE.BANK_STATEMENT_ACCOUNT]: "AccStatement.startPage",
  [UITYPE.BANK_LOAN_INFO]: "LoanInfo.startPage",
  [UITYPE.BANK_OVD_INFO]: "OverDraftInfo.startPage",
  [UITYPE.LOAN_CREATE]: "CreateLoan.startPage",
  [UITYPE.LOAN_QUERY]: "ListAccountLoanVsOvd.startPage",
  [UITYPE.LOAN_TRANFER]: "ListAccountLoanVsOvd.startPage",
  [UITYPE.LOAN_REDEEM]: "ListAccountLoanVsOvd.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_QUERY]: "QueryHistory.startPage",
  [UITYPE.AUTHEN_TRANS]: "AuthenAccount.openAuthenPage",
  [UITYPE.INSURANCE_CLAIM]: "TranferInsurrance.startPage",
  [UITYPE.GIFT]: "GiftOBJ.startPage",
  [UITYPE.USER_GUIDE]: "UserGuide.gotoPage",
  [UITYPE.SHARE]: "ShareObj.startPage",
};

const OVERDRAFT_SERVICES: Services = {
  [UITYPE.OVERDRAFT_OPEN]: "OpenOverDraftObj.startPage",
  [UITYPE.OVERDRAFT_MODIFY]: "ModifyOverDraftObj.startPage",
  [UITYPE.OVERDRAFT_WITHDRAW]: "WithdrawOverDraftObj.startPage",
  [UITYPE.OVERDRAFT_INQUERY]: "QueryOverDraftObj.startPage",
  [UITYPE.OVERDRAFT_TRANFER]: "TranferOverDraft.startPage",
  [UITYPE.OVERDRAFT_CLOSEOVD]: "TranferOverDraft.startPage",
};

function openByType(services: Services, service: Service, options?: ServiceOptions): void {
  const opener = ownValue(services, service.uiType);
  if (!opener) return popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));
  callService(opener, service, options);
}

/** Calls the function that opens a service. Throws if no feature publishes it. */
const callService = (opener: string, service: Service, options?: ServiceOptions) => callByName(opener, [service, options]);

const showInvalidService = () => popUp(say("Tham số không hợp lệ", "Invalid parameters"));

/** Adds the provider of the service to the options, unless they name one already. */
function withProvider(service: Service, options?: ServiceOptions): ServiceOptions | undefined {
  if (!service.providerCode || options?.providerCode) return options;
  return Object.assign(options ?? {}, {
    providerCode: service.providerCode,
    providerName: service.providerName || service.title || "",
    billType: service.billType || "",
    icon: service.icon || "",
  });
}

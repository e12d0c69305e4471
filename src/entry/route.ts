import { readAnswer } from "../core/answer.ts";
import { BILLERS, UITYPE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { callNamed } from "../core/names.ts";
import { type RouteEntry, type RouteOptions, setServiceOnScreen } from "../core/service.ts";
import { entryOf, isNil } from "../core/values.ts";
import { isAndroid } from "../native/device.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { startNavigation } from "../screen/place/navigation.ts";
import { say } from "../texts/texts.ts";

/** Opens the service that native's record names. Native calls it by name. */
export const redirect = withReadEntry((entry, options) => {
  startNavigation();
  const passed = withProvider(entry, options);
  entry.categoryCode ||= entry.code;
  if (isAndroid() && entry.name) entry.title = entry.name;
  setServiceOnScreen(entry);
  log(JSON.stringify(entry));
  log(`UI Type: ${entry.uiType}`);

  const category = entry.categoryCode;
  if (!category) return showInvalidEntry();
  if (category.includes("D_OVERDRAFT_")) return redirectOverDraft(entry, passed);
  const byCategory = entryOf(CATEGORY_SERVICES, category);
  if (byCategory) return callService(byCategory, entry);
  openByType(SERVICES, entry, passed);
});

/** Opens an overdraft service. `redirect` and native call it. */
export const redirectOverDraft = withReadEntry((entry, options) => {
  log(JSON.stringify(entry));
  log(`UI categoryCode: ${entry.categoryCode}`);
  openByType(OVERDRAFT_SERVICES, entry, options);
});

/** Opens a savings service. Native calls it by name. */
export const redirectSavings = withReadEntry((entry, options) => {
  log(JSON.stringify(entry));
  log(`UI categoryCode: ${entry.categoryCode}`);
  openByType(SAVINGS_SERVICES, entry, options);
});

/** Returns a function that opens one service: it notes the service on screen and calls the function published under `path`. */
export const makeServiceOpener = (path: string) =>
  withReadEntry((entry) => {
    startNavigation();
    setServiceOnScreen(entry);
    callService(path, entry);
  });

/**
 * Wraps a function that opens a service, so that it gets native's records as `readAnswer` reads them. Without a record the customer is
 * told.
 */
function withReadEntry(go: (entry: RouteEntry, options?: RouteOptions) => void) {
  return (entry?: RouteEntry, options?: RouteOptions): void => {
    const read = readNativeRecord(entry);
    if (!read) return showInvalidEntry();
    go(read, readNativeRecord(options));
  };
}

/** Reads a record of native's. Returns undefined if it is empty. */
export const readNativeRecord = <T extends object>(given?: T): T | undefined =>
  given && !isNil(given) ? readAnswer<T>(given) : undefined;

/** The name of the function that opens a service, and whether it takes the options too. */
type Service = string | { withOptions: string };

const withOptions = (path: string): Service => ({ withOptions: path });

const CATEGORY_SERVICES: Record<string, Service> = {
  D_GAME_CARD: "GamePurchaseObj.startPage",
  D_GAME_ACC: "GamePurchaseObj.startPage",
  D_AUTHEN_TRANSACTION: "AuthenAccount.openAuthenPage",
};

const SERVICES: Record<string, Service> = {
  ...Object.fromEntries(Object.entries(BILLERS).map(([type, name]) => [type, withOptions(`${name}.openQueryForm`)])),
  [UITYPE.AUTO_PAYMENT]: withOptions("TransactionBook.startPage"),
  [UITYPE.AUTO_PAYMENT_CREDIT]: "AutoPaymentCredit.startPage",
  [UITYPE.SAVING_REGULAR]: withOptions("SavingsOBJ.startPage"),
  [UITYPE.SAVING_INQUERY]: withOptions("QuerySavings.startPage"),
  [UITYPE.SAVING_REDEEM]: withOptions("RedeemSavings.startPage"),
  [UITYPE.REGISTER_LOAN]: "RegisterLoan.openRegisterLoan",
  [UITYPE.BANK_BALANCE_INQUERY]: "QueryAvaiable.startPage",
  [UITYPE.BANK_STATEMENT_ACCOUNT]: "AccStatement.startPage",
  [UITYPE.BANK_LOAN_INFO]: "LoanInfo.startPage",
  [UITYPE.BANK_OVD_INFO]: "OverDraftInfo.startPage",
  [UITYPE.LOAN_CREATE]: withOptions("CreateLoan.startPage"),
  [UITYPE.LOAN_QUERY]: withOptions("ListAccountLoanVsOvd.startPage"),
  [UITYPE.LOAN_TRANFER]: withOptions("ListAccountLoanVsOvd.startPage"),
  [UITYPE.LOAN_REDEEM]: withOptions("ListAccountLoanVsOvd.startPage"),
  [UITYPE.BANK_SAVINGS_PARTIAL_LIST]: "AddTopUp.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_MODIFY]: "ChangePartial.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_QUERY]: "QueryHistory.startPage",
  [UITYPE.AUTHEN_TRANS]: "AuthenAccount.openAuthenPage",
  [UITYPE.INSURANCE_CLAIM]: "TranferInsurrance.startPage",
  [UITYPE.GIFT]: withOptions("GiftOBJ.startPage"),
  [UITYPE.USER_GUIDE]: "UserGuide.gotoPage",
  [UITYPE.SHARE]: "ShareObj.startPage",
};

const OVERDRAFT_SERVICES: Record<string, Service> = {
  [UITYPE.OVERDRAFT_OPEN]: withOptions("OpenOverDraftObj.startPage"),
  [UITYPE.OVERDRAFT_MODIFY]: withOptions("ModifyOverDraftObj.startPage"),
  [UITYPE.OVERDRAFT_WITHDRAW]: withOptions("WithdrawOverDraftObj.startPage"),
  [UITYPE.OVERDRAFT_INQUERY]: withOptions("QueryOverDraftObj.startPage"),
  [UITYPE.OVERDRAFT_TRANFER]: withOptions("TranferOverDraft.startPage"),
  [UITYPE.OVERDRAFT_CLOSEOVD]: withOptions("TranferOverDraft.startPage"),
};

const SAVINGS_SERVICES: Record<string, Service> = {
  [UITYPE.SAVING_REGULAR]: withOptions("SavingsOBJ.startPage"),
  [UITYPE.SAVING_INQUERY]: withOptions("QuerySavings.startPage"),
  [UITYPE.SAVING_REDEEM]: withOptions("RedeemSavings.startPage"),
  [UITYPE.BANK_SAVINGS_PARTIAL_LIST]: "AddTopUp.startPage",
  [UITYPE.BANK_SAVINGS_PARTIAL_MODIFY]: "ChangePartial.startPage",
};

function openByType(services: Record<string, Service>, entry: RouteEntry, options?: RouteOptions): void {
  const service = entryOf(services, entry.uiType);
  if (!service) return popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));
  callService(service, entry, options);
}

/** Calls the function that opens a service. Throws if no feature publishes it. */
function callService(service: Service, entry: RouteEntry, options?: RouteOptions): void {
  if (typeof service === "string") callNamed(service, [entry]);
  else callNamed(service.withOptions, [entry, options]);
}

const showInvalidEntry = () => popUp(say("Tham số không hợp lệ", "Invalid parameters"));

/** Adds the provider of the service to the options, unless they name one already. */
function withProvider(entry: RouteEntry, options?: RouteOptions): RouteOptions | undefined {
  if (!entry.providerCode || options?.providerCode) return options;
  return Object.assign(options ?? {}, {
    providerCode: entry.providerCode,
    providerName: entry.providerName || entry.title || "",
    billType: entry.billType || "",
    icon: entry.icon || "",
  });
}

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

/**
 * Returns a function that opens one service: it notes the service on screen and calls the function published under `path`, without native's
 * options.
 */
export const makeServiceOpener = (path: string) =>
  withReadEntry((entry) => {
    startNavigation();
    setServiceOnScreen(entry);
    callService(path, entry);
  });

/**
 * Wraps a function that opens a service, so that it gets native's records as `readAnswer` reads them. If native passes no service, the
 * customer is told that the call is invalid.
 */
function withReadEntry(go: (entry: RouteEntry, options?: RouteOptions) => void) {
  return (entry?: RouteEntry, options?: RouteOptions): void => {
    const read = readNativeRecord(entry);
    if (!read) return showInvalidEntry();
    go(read, readNativeRecord(options));
  };
}

/** Reads a record of native's. Returns undefined for null and a nil marker, but an empty record as it is. */
export const readNativeRecord = <T extends object>(given?: T): T | undefined =>
  given && !isNil(given) ? readAnswer<T>(given) : undefined;

/** The names of the functions that open services, by category or by type. */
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

function openByType(services: Services, entry: RouteEntry, options?: RouteOptions): void {
  const service = entryOf(services, entry.uiType);
  if (!service) return popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));
  callService(service, entry, options);
}

/** Calls the function that opens a service. Throws if no feature publishes it. */
const callService = (service: string, entry: RouteEntry, options?: RouteOptions) => callNamed(service, [entry, options]);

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

import { readAnswer } from "../core/answer.ts";
import { BILLERS, UITYPE } from "../core/constants.ts";
import { log } from "../core/log.ts";
import { callNamed } from "../core/names.ts";
import { type RouteEntry, type RouteOptions, showService } from "../core/service.ts";
import { entryOf, isNil } from "../core/values.ts";
import { isAndroid } from "../native/device.ts";
import { popUp } from "../screen/layers/dialogs.ts";
import { startNavigation } from "../screen/place/navigation.ts";
import { say } from "../texts/texts.ts";

/** Opens the service that native's catalogue entry names. */
export const redirect = takingEntry((entry, options) => {
  startNavigation();
  const passed = withProvider(entry, options);
  entry.categoryCode ||= entry.code;
  if (isAndroid() && entry.name) entry.title = entry.name;
  showService(entry);
  log(JSON.stringify(entry));
  log(`UI Type: ${entry.uiType}`);

  const category = entry.categoryCode;
  if (!category) return refuseEntry();
  if (category.includes("D_OVERDRAFT_")) return redirectOverDraft(entry, passed);
  const byCategory = entryOf(CATEGORY_SERVICES, category);
  if (byCategory) return open(byCategory, entry);
  dispatch(SERVICES, entry, passed);
});

/** The overdraft services: `redirect` sends their categories here, and native may call it by name. */
export const redirectOverDraft = takingEntry((entry, options) => {
  log(JSON.stringify(entry));
  log(`UI categoryCode: ${entry.categoryCode}`);
  dispatch(OVERDRAFT_SERVICES, entry, options);
});

/** The savings services, for native to call by name. */
export const redirectSavings = takingEntry((entry, options) => {
  log(JSON.stringify(entry));
  log(`UI categoryCode: ${entry.categoryCode}`);
  dispatch(SAVINGS_SERVICES, entry, options);
});

/** Opens a module with the entry alone, after telling the header which service is on screen. */
export const serviceEntry = (path: string) =>
  takingEntry((entry) => {
    startNavigation();
    showService(entry);
    open(path, entry);
  });

/** Reads what native hands over before anybody looks at it: native writes nothing in as many ways as the bank. */
function takingEntry(go: (entry: RouteEntry, options?: RouteOptions) => void) {
  return (entry?: RouteEntry, options?: RouteOptions): void => {
    const read = readGiven(entry);
    if (!read) return refuseEntry();
    go(read, readGiven(options));
  };
}

export const readGiven = <T extends object>(given?: T): T | undefined =>
  given && !isNil(given) ? readAnswer<T>(given) : undefined;

/** What a module's entry is called, and whether it takes the options too. */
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

function dispatch(services: Record<string, Service>, entry: RouteEntry, options?: RouteOptions): void {
  const service = entryOf(services, entry.uiType);
  if (!service) return popUp(say("Chức năng chưa được khai báo", "This function isn't available yet"));
  open(service, entry, options);
}

/** A module that the page doesn't load has no such name: the call throws, and the native entry logs it. */
function open(service: Service, entry: RouteEntry, options?: RouteOptions): void {
  if (typeof service === "string") callNamed(service, [entry]);
  else callNamed(service.withOptions, [entry, options]);
}

const refuseEntry = () => popUp(say("Tham số không hợp lệ", "Invalid parameters"));

/** The options, with the entry's provider unless they name one themselves. */
function withProvider(entry: RouteEntry, options?: RouteOptions): RouteOptions | undefined {
  if (!entry.providerCode || options?.providerCode) return options;
  return Object.assign(options ?? {}, {
    providerCode: entry.providerCode,
    providerName: entry.providerName || entry.title || "",
    billType: entry.billType || "",
    icon: entry.icon || "",
  });
}

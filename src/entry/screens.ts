import { safe, text } from "../core/markup.ts";
import { callNamed } from "../core/names.ts";
import { type Service, setServiceOnScreen } from "../core/service.ts";
import { isEmptyObj, isEmptyStr, isObject, tryParseJSON } from "../core/values.ts";
import { getMobileConfig } from "../native/storedData.ts";
import { find } from "../screen/elements.ts";
import { clearElement, setValueElement } from "../screen/fields/fields.ts";
import { changePage } from "../screen/pages/changePage.ts";
import { loadPage } from "../screen/pages/loader.ts";
import { startNavigation } from "../screen/place/navigation.ts";
import { getText } from "../texts/texts.ts";
import { makeServiceOpener, readNativeRecord, redirect, redirectOverDraft, redirectSavings } from "./route.ts";

/** Returns a function that opens a page of a view. */
const makePageOpener = (view: string, page: string) => () => {
  startNavigation();
  loadPage(view, () => changePage(page));
};

/** Returns a function that opens a page of a view, and notes that no service is on screen. */
const makePlainPageOpener = (view: string, page: string) => () => {
  setServiceOnScreen(undefined);
  makePageOpener(view, page)();
};

/** The screens that native opens by name. */
export const RouteHelper = {
  redirect,
  redirectOverDraft,
  redirectSavings,
  redirectContactPage,
  openTransactionContactPage,

  openDelayFlightPTI: makeServiceOpener("TranferInsurrance.startPage"),
  queryLoanInfoCredit: makeServiceOpener("LoanInfo.startPage"),
  queryOverDraftInfo: makeServiceOpener("OverDraftInfo.startPage"),
  queryAvaiable: makeServiceOpener("QueryAvaiable.startPage"),
  AccountStatement: makeServiceOpener("AccStatement.startPage"),
  openPaymentAuthorization: makeServiceOpener("TransactionBook.startPage"),
  openGameAcc: makeServiceOpener("GamePurchaseObj.startPage"),
  gotoHybrid: (service?: Service) => callNamed("OverDraftInfo.startPage", [readNativeRecord(service)]),
  gotoSendOpinionPage(given?: Service) {
    const service = readNativeRecord(given);
    if (!isEmptyObj(service)) setServiceOnScreen(service);
    callNamed("SendOpinion.startPage", [service]);
  },
  gotoSharePage(service?: Service) {
    setServiceOnScreen(undefined);
    callNamed("ShareObj.startPage", [readNativeRecord(service)]);
  },
  openRingPage() {
    setServiceOnScreen(undefined);
    callNamed("alertSticky.listAlerts");
  },
  openSetupTransactionTypePage() {
    setServiceOnScreen(undefined);
    callNamed("AuthenAccount.openAuthenPage", [{}]);
  },
  openLinkCardAccountPage() {},

  openSetupFaceIdPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "xacthucfaceIDPage"),
  openSetupTouchIDPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "xacthucvantayPage"),
  openChangePasswordPage: makePageOpener("pages/cai-dat/quan-ly-xac-thuc", "thaydoimatkhauPage"),
  openPersonalInformationPage: makePageOpener("pages/cai-dat/index", "caidatthongtincanhanPage"),
  gotoTermUsePage: makePlainPageOpener("view/term-of-use/term-use", "termsOfUsePage"),
  gotoIntroduceQVBPage: makePlainPageOpener("view/term-of-use/term-use", "introduceQVBPage"),
  gotoIntroduceMRVh: makePlainPageOpener("view/term-of-use/term-use", "introduceMRVPage"),
};

/**
 * Opens the page that says how to reach the bank. Its details come from the configuration in native; without one, the page keeps its own.
 */
function redirectContactPage(): void {
  getMobileConfig({ parCode: "CONTACT_MRVH", parName: "CONFIG_CONTACT_MRVH" }, (entry) => {
    const contact = tryParseJSON(entry?.parValue);
    if (isObject(contact)) fillContact(contact);
    changePage("contactMRVhPage");
  });
}

function fillContact(contact: Record<string, unknown>): void {
  for (const [name, show] of Object.entries(CONTACT_ROWS)) {
    const [row] = find(`#contactMRVhPage .${name}`);
    if (!row || isEmptyStr(contact[name])) continue;
    // The bank's details are the same in every language
    row.removeAttribute("data-translation");
    setValueElement(row, show(contact[name]));
  }
}

const link = (scheme: string, to: unknown) => safe`<a href="${scheme}:${to}">${to}</a>`;

const CONTACT_ROWS = {
  address: text,
  support: text,
  hotline: (to: unknown) => safe`${link("tel", to)}<b data-translation="contact.fee">${getText("contact.fee")}</b>`,
  email: (to: unknown) => link("mailto", to),
};

/** Loads the page with the settings of the transaction book, sets its title and marks its payment tab. Doesn't show the page. */
function openTransactionContactPage(title: string): void {
  loadPage("pages/cai-dat/danh-ba-giao-dich", () => {
    clearElement("#themDanhBaGiaoDichPage_maTT");
    setValueElement("#danhBaGiaoDichPage_title", title);
    for (const tab of document.querySelectorAll("#danhBaGiaoDichPage_bookTabs [data-book]")) {
      tab.classList.toggle("active", tab.getAttribute("data-book") === "TT");
    }
  });
}
